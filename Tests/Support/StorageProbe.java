package com.cv.vodariro;

import java.io.PrintStream;
import java.nio.charset.StandardCharsets;

/** Stores values, loads them or dies, step by step: each run is a process of its own. */
public final class StorageProbe {
    private static final int MANY = 80;

    private StorageProbe() {}

    public static void main(String[] steps) {
        PrintStream output = new PrintStream(System.out, true, StandardCharsets.UTF_8);
        for (String step : steps) {
            switch (step) {
                case "store" -> {
                    SysFunc.SaveIntData("number", 5);
                    SysFunc.SaveStringData("name", "名字😀");
                    SysFunc.SaveStringData("KW_DATA_TEMP_KEY", "secret");
                    SysFunc.SaveSDData("name", "device");
                }
                case "load" -> output.println(SysFunc.LoadIntData("number") + " "
                        + SysFunc.LoadStringData("name") + " "
                        + SysFunc.LoadStringData("KW_DATA_TEMP_KEY") + " "
                        + SysFunc.LoadSDData("name"));
                case "many" -> { // of this process alone
                    for (int i = 1; i <= MANY; i++) {
                        SysFunc.SaveIntData(ProcessHandle.current().pid() + "/" + i, i);
                    }
                }
                case "die" -> Runtime.getRuntime().halt(137);
                default -> throw new IllegalArgumentException(step);
            }
        }
    }
}
