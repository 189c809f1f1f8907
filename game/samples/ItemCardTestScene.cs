namespace Vantor.UI.Kit;

/// <summary>Adds a sample page that shows item cards in all states.</summary>
public sealed class ItemCardTestScenesFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("cards", ItemCardTestScene.BuildScene);
}

static class ItemCardTestScene
{
    static readonly AppraisalStatus[] appraisals =
        [AppraisalStatus.UNAPPRAISABLE, AppraisalStatus.UNAPPRAISED, AppraisalStatus.REPLICA, AppraisalStatus.AUTHENTIC, AppraisalStatus.SPECIAL_EDITION];

    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public static void BuildScene(Scene scene)
    {
        GameData.Items.InitializeScavengeItems();
        var canvas = Canvas.Create("cards");
        var ground = canvas.Object.AddChild("ground");
        ground.Rect!.FillParent();
        ground.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Theme.Paper, GradientBottomColour = Theme.PaperBottom });
        ground.AddScrollView(static content =>
        {
            content.AddGrid(ItemCardFactory.SmallCardSize, 10, 5, AddAllStates);
            content.AddRow(static row =>
            {
                row.AddLargeItemCard(static _ => { }).Fill(CreateItem("royal_crown", ItemState.BROKEN, AppraisalStatus.UNAPPRAISED), showAlert: true).Forget();
                row.AddLargeItemCard().Fill(CreateItem("jade_frog", ItemState.DIRTY)).Forget();
                var hunted = CreateItem("bow_tie");
                hunted.isNew = true;
                row.AddLargeItemCard().Fill(hunted).Forget();
                row.AddLargeItemCard().Fill(CreateItem("spirit_totem", appraisal: AppraisalStatus.AUTHENTIC)).Forget();
            }, Theme.SpacingL);
        }, padding: new Insets(20)).Rect.FillParent();
    }

    /// <summary>
    /// Creates a sample card for each combination of rarity, item state and appraisal result, and some cards with special marks, for example for new items.
    /// </summary>
    static void AddAllStates(SceneObject grid)
    {
        foreach (var rarity in rarities)
        {
            var items = GameData.Items.items.Where(item => item.Data.rarity == rarity).ToArray();
            var itemIndex = 0;
            foreach (var state in Enum.GetValues<ItemState>())
                foreach (var appraisal in appraisals)
                    grid.AddItemCard().Fill(CreateItem(items[itemIndex++ % items.Length].Data.id, state, appraisal)).Forget();
        }

        AddCard(static item => item.isNew = true);
        AddCard(static _ => { }, showAlert: true);
        AddCard(static _ => { }, hideItem: true);
        foreach (var type in (CollectionType[])[CollectionType.NORMAL, CollectionType.BIG_5])
            if (GameData.Items.items.FirstOrDefault(item => item.Data.GetCollection()?.collectionType == type) is { } kind)
                grid.AddItemCard().Fill(CreateItem(kind.Data.id)).Forget();
        foreach (var settings in (SorterItemsSettings[])
        [
            new() { possibleItemStates = ItemStateFlag.BROKEN }, new() { possibleItemRarities = ItemRarityFlag.EPIC },
            new() { possibleCategories = ["nature"] },
            new() { hasDiscoverdItems = true }, new() { possibleCollectionTypes = CollectionTypeFlag.BIG_5 },
        ])
        {
            var item = CreateItem("rocking_horse");
            var card = grid.AddItemCard();
            card.Fill(item).Forget();
            Helper.HelperItemsSorter.SorterItems(settings, [item], out var filters);
            card.SetGreyed(true);
            card.SetSorterData(filters);
        }

        void AddCard(Action<RuntimeItemData> prepareItem, bool showAlert = false, bool hideItem = false)
        {
            var item = CreateItem("concert_violin");
            prepareItem(item);
            grid.AddItemCard().Fill(item, showAlert, hideItem: hideItem).Forget();
        }
    }

    static RuntimeItemData CreateItem(string id, ItemState state = ItemState.NORMAL, AppraisalStatus appraisal = AppraisalStatus.UNAPPRAISABLE) =>
        GameData.Items.CreateRuntimeItem(id, id, new DateTime(2026, 5, 17), state, appraisal);
}
