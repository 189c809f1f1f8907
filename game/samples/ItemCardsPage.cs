namespace Vantor.UI.Kit;

/// <summary>Adds a sample page that shows item cards in all states.</summary>
public sealed class ItemCardsFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("cards", ItemCardsPage.Build);
}

static class ItemCardsPage
{
    static readonly AppraisalStatus[] appraisals =
        [AppraisalStatus.UNAPPRAISABLE, AppraisalStatus.UNAPPRAISED, AppraisalStatus.REPLICA, AppraisalStatus.AUTHENTIC, AppraisalStatus.SPECIAL_EDITION];

    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public static void Build(Scene scene)
    {
        DataContainers.Get<DatabaseItemsScriptable>().InitializeScavengeItems();
        var canvas = Canvas.Create("cards");
        var ground = canvas.Object.Child("ground");
        ground.Rect!.Stretch();
        ground.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Theme.Paper, FillBelow = Theme.PaperBelow });
        ground.Scroll(static content =>
        {
            content.Grid(ItemCardFactory.CellSize, 10, 5, States);
            content.Row(static row =>
            {
                row.LargeItemCard(static _ => { }).Fill(Make("royal_crown", ItemState.BROKEN, AppraisalStatus.UNAPPRAISED), showAlert: true).Forget();
                row.LargeItemCard().Fill(Make("jade_frog", ItemState.DIRTY)).Forget();
                var hunted = Make("bow_tie");
                hunted.isNew = true;
                row.LargeItemCard().Fill(hunted).Forget();
                row.LargeItemCard().Fill(Make("spirit_totem", appraisal: AppraisalStatus.AUTHENTIC)).Forget();
            }, Theme.SpacingL);
        }, padding: new Insets(20)).Rect.Stretch();
    }

    /// <summary>Creates a row of cards for each rarity, with all item states and appraisal results, and then cards with icons.</summary>
    static void States(SceneObject grid)
    {
        foreach (var rarity in rarities)
        {
            var items = DataContainers.Get<DatabaseItemsScriptable>().items.Where(item => item.Data.rarity == rarity).ToArray();
            var itemIndex = 0;
            foreach (var state in Enum.GetValues<ItemState>())
                foreach (var appraisal in appraisals)
                    grid.ItemCard().Fill(Make(items[itemIndex++ % items.Length].Data.id, state, appraisal)).Forget();
        }
        AddCard(static item => item.isNew = true);
        AddCard(static _ => { }, showAlert: true);
        AddCard(static _ => { }, hideItem: true);
        foreach (var type in (CollectionType[])[CollectionType.NORMAL, CollectionType.BIG_5])
            if (DataContainers.Get<DatabaseItemsScriptable>().items.FirstOrDefault(item => item.Data.GetCollection()?.collectionType == type) is { } kind)
                grid.ItemCard().Fill(Make(kind.Data.id)).Forget();
        foreach (var settings in (SorterItemsSettings[])
        [
            new() { possibleItemStates = ItemStateFlag.BROKEN }, new() { possibleItemRarities = ItemRarityFlag.EPIC },
            new() { possibleCategories = ["nature"] },
            new() { hasDiscoverdItems = true }, new() { possibleCollectionTypes = CollectionTypeFlag.BIG_5 },
        ])
        {
            var item = Make("rocking_horse");
            var card = grid.ItemCard();
            card.Fill(item).Forget();
            Helper.HelperItemsSorter.SorterItems(settings, [item], out var filters);
            card.SetGreyed(true);
            card.SetSorterData(filters);
        }

        void AddCard(Action<RuntimeItemData> prepareItem, bool showAlert = false, bool hideItem = false)
        {
            var item = Make("concert_violin");
            prepareItem(item);
            grid.ItemCard().Fill(item, showAlert, hideItem: hideItem).Forget();
        }
    }

    static RuntimeItemData Make(string id, ItemState state = ItemState.NORMAL, AppraisalStatus appraisal = AppraisalStatus.UNAPPRAISABLE) =>
        DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItem(id, id, new DateTime(2026, 5, 17), state, appraisal);
}
