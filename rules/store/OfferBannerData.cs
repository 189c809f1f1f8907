namespace Vantor.SettingsData;

/// <summary>One offer: its banner, its icon on the home screen, its products.</summary>
public class OfferBannerData
{
    public string id = "";

    /// <summary>The group whose rules say when the offer is on.</summary>
    public string groupId = "";
    public string? localizationTitleId;
    public string? localizationSubTitleId;

    /// <summary>Texts that replace the keys, by language.</summary>
    public List<LocalizationPair> customLocalization = [];
    public OfferHomeIconConfig offerHomeIconConfig = new();
    public OfferBannerConfig offerBannerConfig = new();
    public List<ProductVisualData> products = [];

    /// <summary>What the button for all of them buys.</summary>
    public string? buyAllGameProductId;
}
