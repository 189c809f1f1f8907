namespace Vantor.SettingsData;

/// <summary>One offer: its banner, its icon on the home screen, its products.</summary>
public class OfferBannerData
{
    public string id = "";

    /// <summary>The group of products whose rules decide when the offer is available.</summary>
    public string groupId = "";
    public string? localizationTitleId;
    public string? localizationSubTitleId;

    /// <summary>The texts for each language. They replace those of the two keys above.</summary>
    public List<LocalizationPair> customLocalization = [];
    public OfferHomeIconConfig offerHomeIconConfig = new();
    public OfferBannerConfig offerBannerConfig = new();
    public List<ProductVisualData> products = [];

    /// <summary>The id of the product that contains all products of this offer.</summary>
    public string? buyAllGameProductId;
}
