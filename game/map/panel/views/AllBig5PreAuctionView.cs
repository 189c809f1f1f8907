namespace Vantor;

/// <summary>Panel of the pin whose auctions contain items of every Big 5 collection.</summary>
public partial class AllBig5PreAuctionView : BasePreAuctionView
{
    public Text[] collectionName = [];
    public Image[] collectionImage = [];

    readonly List<AddressableAsset<Picture>> statues = [];

    static IEnumerable<CollectionData> GreatCollections =>
        DataContainers.Get<SettingsCollectionsScriptable>().Data.collections.Where(static one => one.collectionType == CollectionType.BIG_5);

    public override void Fill()
    {
        base.Fill();
        foreach (var (index, collection) in GreatCollections.Index().Take(collectionName.Length))
        {
            collectionName[index].Content = HelperCore.GetLocalizedCollection(collection.collectionId);
            LoadStatue(collection.collectionId, collectionImage[index]).Forget();
        }
    }

    async Task LoadStatue(string collectionId, Image image) =>
        statues.Add(await HelperCity.LoadStatueIcon(collectionId, image, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false));

    protected override string GetPinTitle() => GetText("pre_auction_all_big5_title");

    protected override void EnterAuctionButtonEvent()
    {
        if (Big5Item.HasStorageSpace)
            base.EnterAuctionButtonEvent();
        else
            Send(new TriggerOpenPopup(MapPages.InventoryFullBig5));
    }

    public override void OnClose()
    {
        statues.ForEach(static statue => statue.Release());
        statues.Clear();
        base.OnClose();
    }

    public static BasePreAuctionView Build(SceneObject parent) => Build<AllBig5PreAuctionView>(parent, static (body, view) =>
    {
        List<Text> names = [];
        List<Image> images = [];
        body.Row(row =>
        {
            foreach (var collection in GreatCollections)
            {
                var card = row.Card(Theme.Gold, new(190, 184), name: collection.collectionId);
                images.Add(card.Picture(null, 124));
                images[^1].Object.PinAt(new(0.5f, 1), new(124), new(0, -8));
                names.Add(card.Text("", Theme.CardName with { Size = 17 }));
                names[^1].Object.PinAt(new(0.5f, 0), new(174, 42), new(0, 8));
            }
        }, name: "great collections").CentreChildren().Get<RowLayout>()!.Alignment = new(0.5f);
        view.collectionName = [.. names];
        view.collectionImage = [.. images];
        view.allItemsCollectedBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });
}
