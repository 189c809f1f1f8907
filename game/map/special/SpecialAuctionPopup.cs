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
    readonly Dictionary<string, Task<Picture>> imageTasks = [];

    public SettingsAuctionData? auctionData { get; private set; }

    /// <summary>True if the map should zoom in on the special auction's pin when the player opens the map the next time.</summary>
    public bool willZoom { get; private set; }

    protected override void OnCreated() => listeners.Add<OnAuctionMapOpened>(_ => OpenAuctionPanel());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Init(SettingsAuctionData auction) => (auctionData, willZoom) = (auction, true);

    /// <summary>Starts to load the picture of an auction, so that it is available when the popup opens.</summary>
    public async Task PreLoadImage(string auctionId, string imageAddress)
    {
        if (imageAddress.Length == 0)
            return;

        try
        {
            var loading = WebPictureLoader.Load(imageAddress);
            imageTasks.Add(auctionId, loading);
            await loading;
        }
        catch (Exception exception)
        {
            VtrLogger.LogException($"Failed to preload image '{imageAddress}' for special auction '{auctionId}'", exception);
        }
    }

    public void FillPopUp()
    {
        title.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "special_auction_popup_title"), "");
        ShowPreloadedImage().Forget();
        if (auctionData is null)
            return;

        var pin = GameData.MapPinSettings.GetPinByAuctionId(auctionData.id);
        var foundItems = pin?.GetFoundCollectionItemFlags() ?? [];
        CollectionItemRowFactory.FillItemViews(itemViews, pin?.GetCollection(), foundItems);
        collectionName.Content = pin?.GetCollection() is { } collection ? HelperCore.GetLocalizedCollection(collection.collectionId) : "";
        description.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, "pre_auction_collections_description"), collectionName.Content);
        var count = foundItems.Count(static one => one);
        foundItemsBar.Object.SetActive(foundItems.Length > 0);
        foundItemsBar.Fill((float)count / Math.Max(1, foundItems.Length),
            TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, "pre_auction_collections_discovery"), count,
                $"{foundItems.Length} {collectionName.Content}"),
            enabled: true);
    }

    async Task ShowPreloadedImage()
    {
        var requestedAuction = auctionData;
        optionalImage.Object.SetActive(false);
        if (requestedAuction is null || !imageTasks.TryGetValue(requestedAuction.id, out var loading))
            return;

        var picture = await loading;
        if (requestedAuction != auctionData)
            return;

        optionalImage.Picture = picture;
        optionalImage.Object.SetSize(height: contentTransform.Rect!.Size.X * picture.Height / picture.Width);
        optionalImage.Object.SetActive(true);
    }

    public void ClosePopUp()
    {
        Send(new TriggerClosePopup());
        willZoom = false;
    }

    void OpenMap()
    {
        Send(new TriggerClosePopup());
        HelperCore.GoToMap();
    }

    void OpenAuctionPanel()
    {
        if (!willZoom || auctionData is not { id.Length: > 0 })
            return;
        willZoom = false;
        HelperCore.GoToAuctionPin(auctionData.id, skipsAnimation: true, enterPin: true);
    }
}
