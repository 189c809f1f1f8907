namespace Vantor.UI;

/// <summary>Popup that lists the items which a mystery box can contain at the player's level, with their probabilities.</summary>
public sealed class MysteryBoxInfoView : Component
{
    public const string POPUP_MYSTERY_BOX_INFO = "POPUP_MYSTERY_BOX_INFO";

    const string REWARD_RANGE_FORMAT = "{0} {1} ~ {2}", REWARD_EXACT_FORMAT = "{0} {1}", MYSTERY_BOX_INFO_ITEMS = "mystery_box_info_items";
    const float PopupWidth = 1064, ListHeight = 470, BoxColumnWidth = 300, BoxSize = 250;

    /// <summary>How far the popup is below the centre of the screen, in units.</summary>
    const float DistanceBelowCentre = 40;

    const int CardsPerRow = 5;

    /// <summary>Number of item cards created per frame. A box can contain a hundred different items, which would take too long in one frame.</summary>
    const int CardsPerFrame = 10;

    /// <summary>The objects that are visible only if the mystery box can contain items.</summary>
    public SceneObject[] itemGameObjects = [];

    Image boxImage = null!;

    /// <summary>Shows for each kind of reward how many of it the mystery box can contain, such as "100 ~ 200" coins.</summary>
    SceneObject rangeColumn = null!;
    ScrollView itemList = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("packing list").FillParent();
        var view = root.Add<MysteryBoxInfoView>();
        var page = root.AddDialog(new(TextTables.Store, "mystery_box_info_title"), view.BuildContent, PopupWidth, ClosePopup).ConvertToPage();

        // leaves space for the balances at the top of the screen
        root.Find("panel")!.Rect!.AnchoredPosition = new(0, -DistanceBelowCentre);
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void BuildContent(SceneObject panel)
    {
        var row = panel.AddRow(spacing: Theme.SpacingL, name: "box and finds").SetSize(height: ListHeight);
        BuildBoxColumn(row);
        BuildItemList(row);
    }

    /// <summary>Builds the left side: a picture of the open mystery box, and below it a column for the lowest and highest amounts of its rewards.</summary>
    void BuildBoxColumn(SceneObject row)
    {
        var column = row.AddColumn(spacing: Theme.SpacingXS, name: "box").SetSize(BoxColumnWidth);
        column.CentreChildrenVertically();

        // the box is in front of a disc and a golden light
        var picture = column.AddChild("picture").SetSize(height: BoxColumnWidth);
        picture.AddChild("disc").PinAt(Anchor.Centre, size: new(BoxSize)).AddBackground(Theme.Disc);
        var light = picture.AddIcon("glow", BoxColumnWidth);
        light.PinAt(Anchor.Centre, size: new(BoxColumnWidth));
        light.Tint = Theme.GoldLight;
        boxImage = picture.AddEmptyPicture(BoxSize);
        boxImage.PinAt(Anchor.Centre, size: new(BoxSize));

        rangeColumn = column.AddColumn(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingL, 0), name: "ranges");
    }

    /// <summary>Builds the right side: the empty list of possible items.</summary>
    void BuildItemList(SceneObject row)
    {
        var rightSide = row.AddChild("finds").SetSize(grow: 1);
        rightSide.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);

        // hidden for a mystery box without items
        itemGameObjects = [rightSide];

        var padding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
        itemList = rightSide.AddScrollView(spacing: Theme.SpacingS, padding: padding);
        itemList.FillParent(margin: 4);
    }

    /// <summary>Shows the mystery box for which the popup was opened.</summary>
    void FillView()
    {
        var mysteryBox = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(MysteryBoxInfoOpener.ShownBoxId);
        if (mysteryBox is null)
            return;

        // removes what the popup showed for another mystery box
        DestroyChildren(rangeColumn);
        DestroyChildren(itemList.Content.Object);

        boxImage.Picture = Icons.GetModelPicture($"{RewardPictures.GetBoxModelName(mysteryBox.id)}-open");

        // the content depends on the player's level
        var content = mysteryBox.GetContent(GameData.PlayerStatus.level);
        foreach (var reward in content.rewards)
        {
            var icon = HelperConvertAndFormat.GetTextIcon(reward.rewardType, reward.rewardSubType ?? "");
            AddRange(FormatReward(icon, reward.min, reward.max));
        }

        var containsItems = content.itemRewards is { min: > 0 };
        foreach (var itemObject in itemGameObjects)
            itemObject.SetActive(containsItems);
        if (containsItems)
            ShowItems(content.itemRewards!);
    }

    static void DestroyChildren(SceneObject parent)
    {
        // uses a copy, because each destroyed child is removed from the parent's list
        foreach (var child in parent.Children.ToArray())
            child.Destroy();
    }

    /// <summary>Shows how many items the mystery box contains, and starts to list all possible ones.</summary>
    void ShowItems(ItemRewardRangeData items)
    {
        AddRange(FormatReward(StringTables.Get(TextTables.Store, MYSTERY_BOX_INFO_ITEMS), items.min, items.max));

        var topOfList = new Vector2(0, 1);
        itemList.ScrollPosition = topOfList;
        StartRoutine(nameof(ListItems), ListItems(items.poolConfigId));
    }

    /// <summary>Adds a line below the picture of the mystery box, with the amounts of one kind of reward.</summary>
    void AddRange(string text)
    {
        var chip = rangeColumn.AddChild("range").SetSize(height: 44);
        chip.AddBackground(Theme.Chip);
        chip.AddText(text, Theme.Number with { FontSize = 20, Align = TextAlign.Centre }).FillParent(Theme.SpacingS);
    }

    /// <summary>Returns a reward's name or icon with its amount, or with its lowest and highest amount if these are different.</summary>
    public static string FormatReward(string preText, int min, int max) => min == max
        ? string.Format(REWARD_EXACT_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min))
        : string.Format(REWARD_RANGE_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min), HelperConvertAndFormat.FormatNumber(max));

    /// <summary>Creates a card for each possible item, a few in each frame. The rarest items come first, and each rarity has a heading.</summary>
    IEnumerator ListItems(string poolId)
    {
        var items = GameData.Items;
        SceneObject? grid = null;
        Rarity? lastRarity = null;
        var cardCount = 0;
        foreach (var (item, probability) in GetPossibleItems(poolId))
        {
            if (item.rarity != lastRarity)
            {
                grid = AddRaritySection(item.rarity);
                lastRarity = item.rarity;
            }

            // a card can only show an item that somebody owns, so this creates an example that isn't stored anywhere
            var example = items.CreateRuntimeItem(playerItemId: item.id, id: item.id, acquired: default, ItemState.NORMAL, AppraisalStatus.UNAPPRAISABLE);
            AddItem(grid!, example, probability);

            cardCount++;
            if (cardCount % CardsPerFrame == 0)
                yield return null;
        }
    }

    /// <summary>Returns the items of an item pool with their probabilities from 0 to 1. The rarest items come first.</summary>
    static IEnumerable<(ItemData Item, float Probability)> GetPossibleItems(string poolId)
    {
        var pool = GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolId);
        if (pool is null)
            return [];

        var items = GameData.Items;
        var possibleItems = new List<(ItemData Item, float Probability)>();
        foreach (var entry in pool.GetNormalizedProbabilities())
        {
            var item = items.GetItemById(entry.itemConfigId)?.Data;
            if (item is not null)
                possibleItems.Add((item, entry.probability));
        }

        return possibleItems.OrderByDescending(static entry => GetItemSortingValue(entry.Item, entry.Probability));
    }

    /// <summary>Adds a heading with the name of a rarity. Returns the grid below it for the cards of this rarity.</summary>
    SceneObject AddRaritySection(Rarity rarity)
    {
        var rarityName = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true);
        var heading = HelperConvertAndFormat.FormatBold(HelperConvertAndFormat.FormatWithRarityColor($"{rarityName}:", rarity));
        itemList.Content.Object.AddText(heading, Theme.Heading with { FontSize = 20 }).Object.SetSize(height: 28);
        return itemList.Content.Object.AddGrid(ItemCardFactory.SmallCardSize, CardsPerRow);
    }

    /// <summary>Adds the card of an item. The card shows the item's probability in place of its price.</summary>
    static void AddItem(SceneObject grid, RuntimeItemData item, float probability)
    {
        var card = grid.AddItemCard();
        var probabilityText = DetachPriceText(card);
        var percentage = MathF.Round(probability * 100, 2);
        probabilityText.Content = HelperConvertAndFormat.FormatPercent($"{percentage}");
        card.Fill(item).Forget();
    }

    /// <summary>Returns the text in which a card shows the price. The card no longer changes this text, but it stays visible.</summary>
    static Text DetachPriceText(UIItemCard card)
    {
        var text = card.txtPrice!;
        card.txtPrice = null;
        return text;
    }

    /// <summary>
    /// Returns a number that is higher the earlier the item is listed. The rarity counts most, then whether the item belongs to a collection, and then its
    /// probability: unlikely items come first.
    /// </summary>
    static int GetItemSortingValue(ItemData item, float probability)
    {
        var collectionValue = item.HasCollection() ? 10_000 : 0;
        return (int)item.rarity * 100_000 + collectionValue - (int)(probability * 1000);
    }
}
