namespace Vantor.SettingsData;

/// <summary>How the card of a product looks in the store.</summary>
public class ProductVisualData
{
    public string gameProductId = "";
    public bool isShining;
    public bool hasIconGlow;
    public StoreSettings.ProductVisualStyle visualStyle;
    public StoreSettings.StoreColor headerColor;
    public StoreSettings.StoreColor backgroundColor;
    public StoreSettings.DisableStyle disabledStyle;
    public List<Tag> tags = [];

    [JsonIgnore]
    public bool IsFeatured =>
        tags.Exists(static tag => tag.type is StoreSettings.TagType.BEST_OFFER or StoreSettings.TagType.PRODUCT_DISCOUNT_PROMO);
}
