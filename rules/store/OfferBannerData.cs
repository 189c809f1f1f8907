namespace Vantor.SettingsData;

/// <summary>A special offer: its banner, its icon on the home screen, and its products.</summary>
public class OfferBannerData
{
    public string id = "";

    /// <summary>The group of products whose rules decide when the offer is available.</summary>
    public string groupId = "";
    public string? localizationTitleId;
    public string? localizationSubTitleId;

    /// <summary>The offer's own title and subtitle in each language.
    /// If this list is empty, the texts with the keys <see cref="localizationTitleId"/> and <see cref="localizationSubTitleId"/> are shown.</summary>
    public List<LocalizationPair> customLocalization = [];
    public OfferHomeIconConfig offerHomeIconConfig = new();
    public OfferBannerConfig offerBannerConfig = new();
    public List<ProductVisualData> products = [];

    /// <summary>The id of the product with which the player buys all products of this offer at once.</summary>
    public string? buyAllGameProductId;
}
