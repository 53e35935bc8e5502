#include "LobbyStore.h"

#include <algorithm>
#include <cmath>

void LobbyStore::addStoreList(const ProductInfoX& product)
{
    ProductInfoX added = product;
    if (!std::isfinite(added.price)) // has no place in an order
        added.price = 0;
    const auto place = std::upper_bound(
        m_products.begin(), m_products.end(), added,
        [](const ProductInfoX& a, const ProductInfoX& b) { return a.price < b.price; });
    m_products.insert(place, added);
}

ProductInfoX LobbyStore::getProduct(int index) const
{
    return index >= 0 && index < getProductCount() ? m_products[index] : ProductInfoX();
}

ProductInfoX LobbyStore::getProductByID(const std::string& id) const
{
    for (const ProductInfoX& product : m_products)
        if (product.productId == id)
            return product;
    return {};
}
