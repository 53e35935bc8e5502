#pragma once

#include "LobbyValues.h"
#include "NullableText.h"

#include <string>
#include <vector>

// What can be bought, and the order that is under way.
class LobbyStore
{
public:
    // Products by price, cheapest first. An unknown product is empty.
    void addStoreList(const ProductInfoX& product);
    void clrStoreList() { m_products.clear(); }
    int getProductCount() const { return static_cast<int>(m_products.size()); }
    ProductInfoX getProduct(int index) const;
    ProductInfoX getProductByID(const std::string& id) const;
    void addProductID(const std::string& id) { m_productIds.push_back(id); }
    void getProductIDs(std::vector<std::string>& ids) const { ids = m_productIds; }
    void clrProductIDs() { m_productIds.clear(); }
    void set_productKey(const char* text) { m_productKey.set(text); }
    const char* get_productKey() const { return m_productKey.get(); }
    void set_orderID(const char* text) { m_orderId.set(text); }
    const char* get_orderID() const { return m_orderId.get(); }
    void set_receipt(const char* text) { m_receipt.set(text); }
    const char* get_receipt() const { return m_receipt.get(); }

private:
    std::vector<ProductInfoX> m_products;
    std::vector<std::string> m_productIds;
    NullableText m_productKey;
    NullableText m_orderId;
    NullableText m_receipt;
};
