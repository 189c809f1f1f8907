namespace Vantor;

/// <summary>Panel of the map pin whose auctions contain items of every Big 5 collection.</summary>
public partial class AllBig5PreAuctionView : BasePreAuctionView
{
    public Text[] collectionName = [];
    public Image[] collectionImage = [];

    readonly List<AddressableAsset<Picture>> statueIcons = [];

    static IEnumerable<CollectionData> Big5Collections =>
        GameData.CollectionSettings.collections.Where(static one => one.collectionType == CollectionType.BIG_5);

    public override void Fill()
    {
        base.Fill();
        foreach (var (index, collection) in Big5Collections.Index().Take(collectionName.Length))
        {
            collectionName[index].Content = HelperCore.GetLocalizedCollection(collection.collectionId);
            LoadStatue(collection.collectionId, collectionImage[index]).Forget();
        }
    }

    async Task LoadStatue(string collectionId, Image image) =>
        statueIcons.Add(await HelperCity.LoadStatueIcon(collectionId, image, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false));

    protected override string GetPinTitle() => GetText("pre_auction_all_big5_title");

    protected override void ConfigureButtons()
    {
        base.ConfigureButtons();
        if (!Big5CollectionItem.HasStorageSpace)
            enterByAdButton?.Object.SetActive(false);
    }

    protected override void EnterAuctionButtonEvent()
    {
        if (Big5CollectionItem.HasStorageSpace)
            base.EnterAuctionButtonEvent();
        else
            Send(new TriggerOpenPopup(MapPageNames.InventoryFullBig5));
    }

    public override void OnClose()
    {
        statueIcons.ForEach(static statue => statue.Release());
        statueIcons.Clear();
        base.OnClose();
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<AllBig5PreAuctionView>(parent, static (body, view) =>
    {
        List<Text> names = [];
        List<Image> images = [];
        body.AddRow(row =>
        {
            foreach (var collection in Big5Collections)
            {
                var card = row.AddCard(Theme.Gold, new(190, 184), name: collection.collectionId);
                images.Add(card.AddEmptyPicture(124));
                images[^1].PinAt(Anchor.Top, size: new(124), offset: new(0, -8));
                names.Add(card.AddEmptyText(Theme.CardName with { FontSize = 17 }));
                names[^1].PinAt(Anchor.Bottom, size: new(174, 42), offset: new(0, 8));
            }
        }, name: "great collections").AlignChildren(Anchor.Centre);
        view.collectionName = [.. names];
        view.collectionImage = [.. images];
        view.allItemsCollectedBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });
}
