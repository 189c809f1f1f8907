namespace Vantor.UI;

/// <summary>Popup that lists the items which a mystery box can contain at the player's level, with their probabilities.</summary>
public sealed class MysteryBoxInfoView : Component
{
    public const string POPUP_MYSTERY_BOX_INFO = "POPUP_MYSTERY_BOX_INFO";

    const string REWARD_RANGE_FORMAT = "{0} {1} ~ {2}", REWARD_EXACT_FORMAT = "{0} {1}", MYSTERY_BOX_INFO_ITEMS = "mystery_box_info_items";
    const float PopupWidth = 1064, ListHeight = 470, BoxWidth = 300, BoxSize = 250, PanelOffset = -40;
    const int Columns = 5;

    /// <summary>Number of item cards created per frame. A box can contain a hundred different items, which would take too long in one frame.</summary>
    const int CardsPerFrame = 10;

    public SceneObject[] itemGameObjects = [];

    Image boxImage = null!;
    SceneObject rangeColumn = null!;
    ScrollView itemList = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("packing list").FillParent();
        var view = root.Add<MysteryBoxInfoView>();
        var page = root.AddDialog(new(TextTables.Store, "mystery_box_info_title"), view.BuildContent, PopupWidth, ClosePopup).ConvertToPage();
        root.Find("panel")!.Rect!.AnchoredPosition = new(0, PanelOffset);
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void BuildContent(SceneObject panel)
    {
        var row = panel.AddRow(null, Theme.SpacingL, name: "box and finds").SetSize(height: ListHeight);
        var side = row.AddColumn(null, Theme.SpacingXS, name: "box").SetSize(BoxWidth);
        side.Get<ColumnLayout>()!.Alignment = new(0.5f);
        var place = side.AddChild("picture").SetSize(height: BoxWidth);
        place.AddChild("disc").PinAt(Anchor.Centre, size: new(BoxSize)).AddBackground(Theme.Disc);
        var light = place.AddIcon("glow", BoxWidth);
        light.PinAt(Anchor.Centre, size: new(BoxWidth));
        light.Tint = Theme.GoldLight;
        boxImage = place.AddPicture(null, BoxSize);
        boxImage.PinAt(Anchor.Centre, size: new(BoxSize));
        rangeColumn = side.AddColumn(null, Theme.SpacingXS, new Insets(Theme.SpacingL, 0), "ranges");
        var list = row.AddChild("finds").SetSize(grow: 1);
        list.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        itemList = list.AddScrollView(static _ => { }, spacing: Theme.SpacingS,
            padding: new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL));
        itemList.FillParent(4);
        itemGameObjects = [list];
    }

    void FillView()
    {
        if (DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(MysteryBoxInfoOpener.ShownBoxId) is not { } mysteryBox)
            return;

        var content = mysteryBox.GetContent(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level);
        var items = content.itemRewards is { min: > 0 } own ? own : null;
        boxImage.Picture = Icons.GetPortrait($"{RewardPictures.GetBoxModelName(mysteryBox.id)}-open");
        DestroyChildren(rangeColumn);
        foreach (var range in content.rewards)
            AddRange(FormatReward(HelperConvertAndFormat.GetTextIcon(range.rewardType, range.rewardSubType ?? ""), range.min, range.max));
        if (items is not null)
            AddRange(FormatReward(StringTables.Get(TextTables.Store, MYSTERY_BOX_INFO_ITEMS), items.min, items.max));
        foreach (var itemObject in itemGameObjects)
            itemObject.SetActive(items is not null);
        DestroyChildren(itemList.Content.Object);
        itemList.ScrollPosition = new(0, 1);
        if (items is not null)
            StartRoutine(nameof(ListItems), ListItems(items.poolConfigId));
    }

    static void DestroyChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Destroy();
    }

    void AddRange(string text)
    {
        var chip = rangeColumn.AddChild("range").SetSize(height: 44);
        chip.AddBackground(Theme.Chip);
        chip.AddText(text, Theme.Number with { FontSize = 20, Align = TextAlign.Centre }).FillParent(Theme.SpacingS);
    }

    public static string FormatReward(string preText, int min, int max) => min == max
        ? string.Format(REWARD_EXACT_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min))
        : string.Format(REWARD_RANGE_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min), HelperConvertAndFormat.FormatNumber(max));

    /// <summary>Creates a card for each possible item, sorted by rarity with the rarest first. Each rarity has a heading.</summary>
    IEnumerator ListItems(string poolId)
    {
        var items = DataContainers.Get<DatabaseItemsScriptable>();
        var pool = DataContainers.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolId)?.GetNormalizedProbabilities() ?? [];
        var entries = pool.Select(entry => (Kind: items.GetItemById(entry.itemConfigId)?.Data!, entry.probability))
            .Where(static entry => entry.Kind is not null)
            .OrderByDescending(static entry => GetItemSortingValue(entry.Kind, entry.probability));
        SceneObject? grid = null;
        Rarity? lastRarity = null;
        var cardCount = 0;
        foreach (var (item, probability) in entries)
        {
            if (lastRarity != item.rarity)
                grid = AddRaritySection(item.rarity);
            lastRarity = item.rarity;
            AddItem(grid!, items.CreateRuntimeItem(item.id, item.id, default, ItemState.NORMAL, AppraisalStatus.UNAPPRAISABLE), probability);
            if (++cardCount % CardsPerFrame == 0)
                yield return null;
        }
    }

    SceneObject AddRaritySection(Rarity rarity)
    {
        var heading = HelperConvertAndFormat.FormatBold(
            HelperConvertAndFormat.FormatWithRarityColor($"{HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true)}:", rarity));
        itemList.Content.Object.AddText(heading, Theme.Heading with { FontSize = 20 }).Object.SetSize(height: 28);
        return itemList.Content.Object.AddGrid(ItemCardFactory.SmallCardSize, Columns);
    }

    static void AddItem(SceneObject grid, RuntimeItemData item, float probability)
    {
        var card = grid.AddItemCard();
        // shows the item's probability in place of its price
        card.txtPrice!.Content = HelperConvertAndFormat.FormatPercent($"{MathF.Round(probability * 100, 2)}");

        // Fill would otherwise replace the probability with the price
        card.txtPrice = null;
        card.Fill(item).Forget();
    }

    static int GetItemSortingValue(ItemData item, float probability) =>
        (int)item.rarity * 100_000 + (item.HasCollection() ? 10_000 : 0) - (int)(probability * 1000);
}
