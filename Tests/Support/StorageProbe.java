package com.cv.vodariro;

import java.io.PrintStream;
import java.nio.charset.StandardCharsets;

/** Stores values and dies, or loads them: each run is a process of its own. */
public final class StorageProbe {
    private StorageProbe() {}

    public static void main(String[] step) {
        PrintStream output = new PrintStream(System.out, true, StandardCharsets.UTF_8);
        if (step[0].equals("store")) {
            SysFunc.SaveIntData("number", 5);
            SysFunc.SaveStringData("name", "名字😀");
            SysFunc.SaveStringData("KW_DATA_TEMP_KEY", "secret");
            SysFunc.SaveSDData("name", "device");
            output.println("stored");
            Runtime.getRuntime().halt(137);
        }
        output.println(SysFunc.LoadIntData("number") + " " + SysFunc.LoadStringData("name") + " "
                + SysFunc.LoadStringData("KW_DATA_TEMP_KEY") + " " + SysFunc.LoadSDData("name"));
    }
}
