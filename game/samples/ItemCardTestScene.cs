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
        // marks the items of scavenger hunts, because their cards look different
        GameData.Items.InitializeScavengeItems();

        var canvas = Canvas.Create("cards");
        var ground = canvas.Object.AddChild("ground");
        ground.Rect!.FillParent();
        ground.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Theme.Paper, GradientBottomColour = Theme.PaperBottom });
        var scrollView = ground.AddScrollView(static content =>
        {
            content.AddGrid(ItemCardFactory.SmallCardSize, columns: 10, spacing: 5, AddSmallCards);
            content.AddRow(AddLargeCards, Theme.SpacingL);
        }, padding: new Insets(20));
        scrollView.Rect.FillParent();
    }

    static void AddLargeCards(SceneObject row)
    {
        row.AddLargeItemCard(static _ => { }).Fill(CreateItem("royal_crown", ItemState.BROKEN, AppraisalStatus.UNAPPRAISED), showAlert: true).Forget();
        row.AddLargeItemCard().Fill(CreateItem("jade_frog", ItemState.DIRTY)).Forget();
        row.AddLargeItemCard().Fill(CreateNewItem("bow_tie")).Forget();
        row.AddLargeItemCard().Fill(CreateItem("spirit_totem", appraisal: AppraisalStatus.AUTHENTIC)).Forget();
    }

    static void AddSmallCards(SceneObject grid)
    {
        foreach (var rarity in rarities)
            AddCardsForAllStates(grid, rarity);

        // cards with special marks: for a new item, with an alert, with a hidden item and for items of collections
        grid.AddItemCard().Fill(CreateNewItem("concert_violin")).Forget();
        grid.AddItemCard().Fill(CreateItem("concert_violin"), showAlert: true).Forget();
        grid.AddItemCard().Fill(CreateItem("concert_violin"), hideItem: true).Forget();
        AddCardForCollection(grid, CollectionType.NORMAL);
        AddCardForCollection(grid, CollectionType.BIG_5);

        // each of these cards names a condition that its item doesn't meet
        AddRefusedCard(grid, new() { possibleItemStates = ItemStateFlag.BROKEN });
        AddRefusedCard(grid, new() { possibleItemRarities = ItemRarityFlag.EPIC });
        AddRefusedCard(grid, new() { possibleCategories = ["nature"] });
        AddRefusedCard(grid, new() { hasDiscoverdItems = true });
        AddRefusedCard(grid, new() { possibleCollectionTypes = CollectionTypeFlag.BIG_5 });
    }

    /// <summary>Adds a card for each combination of item state and appraisal result. Uses the items of one rarity in turn.</summary>
    static void AddCardsForAllStates(SceneObject grid, Rarity rarity)
    {
        var items = GameData.Items.items.Where(item => item.Data.rarity == rarity).ToArray();
        var cardCount = 0;
        foreach (var state in Enum.GetValues<ItemState>())
            foreach (var appraisal in appraisals)
            {
                var itemId = items[cardCount % items.Length].Data.id;
                grid.AddItemCard().Fill(CreateItem(itemId, state, appraisal)).Forget();
                cardCount++;
            }
    }

    /// <summary>Adds a card for the first item that belongs to a collection of this type.</summary>
    static void AddCardForCollection(SceneObject grid, CollectionType type)
    {
        var settings = GameData.Items.items.FirstOrDefault(item => item.Data.GetCollection()?.collectionType == type);
        if (settings is not null)
            grid.AddItemCard().Fill(CreateItem(settings.Data.id)).Forget();
    }

    /// <summary>Adds a grey card for an item that a building doesn't accept. The card shows which condition isn't met.</summary>
    static void AddRefusedCard(SceneObject grid, SorterItemsSettings acceptedItems)
    {
        var item = CreateItem("rocking_horse");
        var card = grid.AddItemCard();
        card.Fill(item).Forget();
        card.SetGreyed(true);

        // the card finds out from the filters why the item was refused
        Helper.HelperItemsSorter.SorterItems(acceptedItems, [item], out var usedFilters);
        card.SetSorterData(usedFilters);
    }

    static RuntimeItemData CreateNewItem(string id)
    {
        var item = CreateItem(id);
        item.isNew = true;
        return item;
    }

    static RuntimeItemData CreateItem(string id, ItemState state = ItemState.NORMAL, AppraisalStatus appraisal = AppraisalStatus.UNAPPRAISABLE) =>
        GameData.Items.CreateRuntimeItem(id, id, new DateTime(2026, 5, 17), state, appraisal);
}
