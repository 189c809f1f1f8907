namespace Vantor;

/// <summary>Popup about a special auction. Its button opens the map with the panel of this auction.</summary>
public partial class SpecialAuctionPopup : Component
{
    public Text title = null!, collectionName = null!, description = null!;
    public SceneObject contentTransform = null!;
    public Image optionalImage = null!;
    public ButtonUI goToButton = null!;
    public GameplayFillBarInfo foundItemsBar = null!;
    public PreAuctionCollectionItemView[] itemViews = [];

    readonly Listeners listeners = new();

    /// <summary>The pictures that are loaded in advance, by the IDs of their auctions.</summary>
    readonly Dictionary<string, Task<Picture>> imageTasks = [];

    public SettingsAuctionData? auctionData { get; private set; }

    /// <summary>True if the map should zoom in on the special auction's pin when the player opens the map the next time.</summary>
    public bool willZoom { get; private set; }

    protected override void OnCreated() => listeners.Add<OnAuctionMapOpened>(_ => OpenAuctionPanel());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Chooses the auction that the popup shows when it opens.</summary>
    public void Init(SettingsAuctionData auction)
    {
        auctionData = auction;
        willZoom = true;
    }

    /// <summary>Starts to load the picture of an auction, so that it is available when the popup opens.</summary>
    public async Task PreLoadImage(string auctionId, string imageAddress)
    {
        if (imageAddress.Length == 0)
            return;

        try
        {
            // ShowPreloadedImage also waits for this task
            var loading = WebPictureLoader.Load(imageAddress);
            imageTasks.Add(auctionId, loading);
            await loading;
        }
        catch (Exception exception)
        {
            VtrLogger.LogException($"Failed to preload image '{imageAddress}' for special auction '{auctionId}'", exception);
        }
    }

    /// <summary>Shows the auction that was chosen with <see cref="Init"/>, and the items of its collection.</summary>
    public void FillPopUp()
    {
        title.Content = StringTables.Get(TextTables.Common, "special_auction_popup_title");
        ShowPreloadedImage().Forget();
        if (auctionData is null)
            return;

        var pin = GameData.MapPinSettings.GetPinByAuctionId(auctionData.id);
        var collection = pin?.GetCollection();
        var areItemsFound = pin?.GetFoundCollectionItemFlags() ?? [];
        CollectionItemRowFactory.FillItemViews(itemViews, collection, areFound: areItemsFound);

        collectionName.Content = collection is null ? "" : HelperCore.GetLocalizedCollection(collection.collectionId);
        description.Content = GetAuctionText("pre_auction_collections_description", collectionName.Content);
        FillFoundItemsBar(areItemsFound);
    }

    /// <summary>Shows how many items of the collection the player has found. Hides the bar if the auction has no collection.</summary>
    void FillFoundItemsBar(bool[] areItemsFound)
    {
        var totalCount = areItemsFound.Length;
        var foundCount = areItemsFound.Count(static isFound => isFound);
        var fraction = (float)foundCount / Math.Max(1, totalCount);
        var text = GetAuctionText("pre_auction_collections_discovery", foundCount, $"{totalCount} {collectionName.Content}");

        foundItemsBar.Object.SetActive(totalCount > 0);
        foundItemsBar.Fill(fraction, text, enabled: true);
    }

    static string GetAuctionText(string key, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, key), arguments);

    /// <summary>Shows the auction's picture as soon as it is loaded. Shows none if <see cref="PreLoadImage"/> wasn't called for the auction.</summary>
    async Task ShowPreloadedImage()
    {
        var requestedAuction = auctionData;
        optionalImage.Object.SetActive(false);
        if (requestedAuction is null || !imageTasks.TryGetValue(requestedAuction.id, out var loading))
            return;

        // the popup may show another auction when the picture has been loaded
        var picture = await loading;
        if (requestedAuction != auctionData)
            return;

        optionalImage.Picture = picture;
        optionalImage.Object.SetSize(height: contentTransform.Rect!.Size.X * picture.Height / picture.Width);
        optionalImage.Object.SetActive(true);
    }

    /// <summary>Closes the popup without going to the auction.</summary>
    public void ClosePopUp()
    {
        Send(new TriggerClosePopup());
        willZoom = false;
    }

    /// <summary>Opens the map. As soon as it is open, <see cref="OpenAuctionPanel"/> continues.</summary>
    void OpenMap()
    {
        Send(new TriggerClosePopup());
        HelperCore.GoToMap();
    }

    /// <summary>Opens the panel of the special auction if the player has come to the map through this popup.</summary>
    void OpenAuctionPanel()
    {
        if (!willZoom || auctionData is null || auctionData.id.Length == 0)
            return;

        willZoom = false;
        HelperCore.GoToGameplayPin(auctionData.id, pinId: null, skipsAnimation: true, enterPin: true);
    }
}
