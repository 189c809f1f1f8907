namespace Vantor;

/// <summary>Panel of the map pin whose auctions contain items of every Big 5 collection.</summary>
public partial class AllBig5PreAuctionView : BasePreAuctionView
{
    public Text[] collectionName = [];
    public Image[] collectionImage = [];

    readonly List<AddressableAsset<Picture>> statueIcons = [];

    static IEnumerable<CollectionData> Big5Collections =>
        GameData.CollectionSettings.collections.Where(static collection => collection.collectionType == CollectionType.BIG_5);

    public override void Fill()
    {
        base.Fill();
        var cardCount = collectionName.Length;
        foreach (var (index, collection) in Big5Collections.Index().Take(cardCount))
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
        // hides the button for an ad, because the player would watch the ad in vain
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
        var cardRow = body.AddRow(name: "great collections").AlignChildren(Anchor.Centre);
        SceneObject[] cards = [.. Big5Collections.Select(collection => cardRow.AddCard(Theme.Gold, new(190, 184), name: collection.collectionId))];
        view.collectionImage = Array.ConvertAll(cards, AddStatuePicture);
        view.collectionName = Array.ConvertAll(cards, AddCollectionName);
        view.allItemsCollectedBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });

    static Image AddStatuePicture(SceneObject card)
    {
        var picture = card.AddEmptyPicture(124);
        picture.PinAt(Anchor.Top, size: new(124), offset: new(0, -8));
        return picture;
    }

    static Text AddCollectionName(SceneObject card)
    {
        var name = card.AddEmptyText(Theme.CardName with { FontSize = 17 });
        name.PinAt(Anchor.Bottom, size: new(174, 42), offset: new(0, 8));
        return name;
    }
}
