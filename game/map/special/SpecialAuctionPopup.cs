namespace Vantor;

/// <summary>Popup about a special auction. When the map opens next, it leads the player to the auction's pin.</summary>
public partial class SpecialAuctionPopup : Component
{
    public Text title = null!, collectionName = null!, description = null!;
    public SceneObject contentTransform = null!;
    public Image optionalImage = null!;
    public ButtonUI goToButton = null!;
    public GameplayFillBarInfo discoveries = null!;
    public PreAuctionCollectionItemView[] finds = [];

    readonly Listeners listeners = new();
    readonly Dictionary<string, Task<Picture>> imageTasks = [];

    public SettingsAuctionData? auctionData { get; private set; }

    /// <summary>True if the map moves to the auction's pin when it opens next.</summary>
    public bool willZoom { get; private set; }

    protected override void OnCreated() => listeners.Add<OnAuctionMapOpened>(_ => ZoomToAuction());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Init(SettingsAuctionData auction) => (auctionData, willZoom) = (auction, true);

    /// <summary>Loads the picture for an auction before its popup opens.</summary>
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
        catch (Exception failure)
        {
            VtrLogger.LogException($"Failed to preload image '{imageAddress}' for special auction '{auctionId}'", failure);
        }
    }

    public void FillPopUp()
    {
        title.Content = TextFormat.Fill(StringTables.Get(Texts.Base, "special_auction_popup_title"), "");
        FillImage().Forget();
        if (auctionData is null)
            return;
        var pin = DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auctionData.id);
        var found = pin?.GetFoundItems() ?? [];
        GreatCollectionRow.Fill(finds, pin?.GetCollection(), found);
        collectionName.Content = pin?.GetCollection() is { } collection ? HelperCore.GetLocalizedCollection(collection.collectionId) : "";
        description.Content = TextFormat.Fill(StringTables.Get(Texts.Auction, "pre_auction_collections_description"), collectionName.Content);
        var count = found.Count(static one => one);
        discoveries.Object.SetActive(found.Length > 0);
        discoveries.Fill((float)count / Math.Max(1, found.Length),
            TextFormat.Fill(StringTables.Get(Texts.Auction, "pre_auction_collections_discovery"), count, $"{found.Length} {collectionName.Content}"),
            enabled: true);
    }

    async Task FillImage()
    {
        var asked = auctionData;
        optionalImage.Object.SetActive(false);
        if (asked is null || !imageTasks.TryGetValue(asked.id, out var loading))
            return;
        var picture = await loading;
        if (asked != auctionData)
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

    void GoToMap()
    {
        Send(new TriggerClosePopup());
        HelperCore.GoToGameplayPin(null, null);
    }

    void ZoomToAuction()
    {
        if (!willZoom || auctionData is not { id.Length: > 0 })
            return;
        willZoom = false;
        HelperCore.GoToGameplayPin(auctionData.id, null, immediate: true, enterPin: true);
    }
}
