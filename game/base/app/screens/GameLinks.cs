namespace Vantor;

/// <summary>The web and mail addresses that the game opens. If one of them, except the store's, is empty, the game shows its own text instead.</summary>
public sealed record GameLinks
{
    public string termsOfService { get; init; } = "";
    public string privacyPolicy { get; init; } = "";
    public string supportEmail { get; init; } = "";

    /// <summary>The address of the store that offers the game, without the path of the game's page.</summary>
    public string store { get; init; } = "";

    public string StorePageAddress => $"{store}/store/apps/details?id={Constants.BUNDLE_ID}";

    static readonly Lazy<GameLinks> lazyLinks = new(ReadLinksFile);

    public static GameLinks Current => lazyLinks.Value;

    static GameLinks ReadLinksFile()
    {
        var file = Path.Combine(ContentFolder.GetSubfolderPath("app"), "links.json");
        try
        {
            return GameJson.Deserialize<GameLinks>(File.ReadAllText(file)) ?? new();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Exception(failure, "the game's links");
            return new();
        }
    }

    /// <summary>Opens an address in the player's browser or mail program. If that fails, the game shows the address and copies it to the clipboard.</summary>
    /// <returns>True if a browser or mail program was opened.</returns>
    public static bool Open(string address)
    {
        var isOpened = World.Current.GetSingleton<UrlOpener>().OpenUrl(address);
        if (!isOpened)
            World.Current.Scenes.Find<CopiedLinkMessage>()?.Show(address);
        return isOpened;
    }

    public static void ShowTerms() => OpenOrShowPopup(Current.termsOfService, static popup => popup.Show("terms", "terms_paper"));

    public static void ShowPrivacy() =>
        OpenOrShowPopup(Current.privacyPolicy, static popup => popup.Show("privacy_policy", "privacy_paper", DataFolder.FolderPath));

    /// <summary>Opens an address. If it is empty, shows the game's own text in a popup instead.</summary>
    static void OpenOrShowPopup(string address, Action<DocumentPopup> showOwnText)
    {
        if (address.Length > 0)
            Open(address);
        else if (World.Current.Scenes.Find<DocumentPopup>() is { } documentPopup)
            showOwnText(documentPopup);
    }
}
