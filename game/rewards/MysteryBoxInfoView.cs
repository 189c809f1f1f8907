namespace Vantor.UI;

/// <summary>A popup that lists the items which a mystery box can contain at the player's level, with their probabilities.</summary>
public sealed class MysteryBoxInfoView : Component
{
    public const string POPUP_MYSTERY_BOX_INFO = "POPUP_MYSTERY_BOX_INFO";

    const string REWARD_RANGE_FORMAT = "{0} {1} ~ {2}", REWARD_EXACT_FORMAT = "{0} {1}", MYSTERY_BOX_INFO_ITEMS = "mystery_box_info_items";
    const float Width = 1064, ListHeight = 470, BoxWidth = 300, BoxSize = 250, BelowTopBar = -40;
    const int Columns = 5;

    /// <summary>Number of cards created per frame, because a box can contain a hundred different items.</summary>
    const int CardsPerFrame = 10;

    public SceneObject[] itemGameObjects = [];

    Image box = null!;
    SceneObject ranges = null!;
    ScrollView itemList = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("packing list").FillParent();
        var view = home.Add<MysteryBoxInfoView>();
        var page = home.Dialog(new(Texts.Store, "mystery_box_info_title"), view.Fill, Width, ClosePopup).AsPage();
        home.Find("panel")!.Rect!.AnchoredPosition = new(0, BelowTopBar);
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void Fill(SceneObject panel)
    {
        var row = panel.Row(null, Theme.SpacingL, name: "box and finds").SetSize(height: ListHeight);
        var side = row.Column(null, Theme.SpacingXS, name: "box").SetSize(BoxWidth);
        side.Get<ColumnLayout>()!.Alignment = new(0.5f);
        var place = side.Child("picture").SetSize(height: BoxWidth);
        place.Child("disc").PinAt(new(0.5f), new(BoxSize)).AddBackground(Theme.Disc);
        var light = place.Icon("glow", BoxWidth);
        light.Object.PinAt(new(0.5f), new(BoxWidth));
        light.Tint = Theme.GoldLight;
        box = place.Picture(null, BoxSize);
        box.Object.PinAt(new(0.5f), new(BoxSize));
        ranges = side.Column(null, Theme.SpacingXS, new Insets(Theme.SpacingL, 0), "ranges");
        var list = row.Child("finds").SetSize(grow: 1);
        list.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        itemList = list.Scroll(static _ => { }, spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL));
        itemList.Object.FillParent(4);
        itemGameObjects = [list];
    }

    void FillView()
    {
        if (DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(MysteryBoxInfoOpener.BoxId) is not { } mysteryBox)
            return;
        var content = mysteryBox.GetContent(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level);
        var items = content.itemRewards is { min: > 0 } own ? own : null;
        box.Picture = Icons.Portrait($"{RewardPictures.GetBoxModel(mysteryBox.id)}-open");
        Clear(ranges);
        foreach (var range in content.rewards)
            AddRange(FormatReward(HelperConvertAndFormat.GetTextIcon(range.rewardType, range.rewardSubType ?? ""), range.min, range.max));
        if (items is not null)
            AddRange(FormatReward(StringTables.Get(Texts.Store, MYSTERY_BOX_INFO_ITEMS), items.min, items.max));
        foreach (var one in itemGameObjects)
            one.SetActive(items is not null);
        Clear(itemList.Content.Object);
        itemList.Position = new(0, 1);
        if (items is not null)
            StartRoutine(nameof(ListItems), ListItems(items.poolConfigId));
    }

    static void Clear(SceneObject home)
    {
        foreach (var one in home.Children.ToArray())
            one.Destroy();
    }

    void AddRange(string words)
    {
        var chip = ranges.Child("range").SetSize(height: 44);
        chip.AddBackground(Theme.Chip);
        chip.Text(words, Theme.Number with { Size = 20, Align = TextAlign.Centre }).Object.FillParent(Theme.SpacingS);
    }

    public static string FormatReward(string preText, int min, int max) => min == max
        ? string.Format(REWARD_EXACT_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min))
        : string.Format(REWARD_RANGE_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min), HelperConvertAndFormat.FormatNumber(max));

    /// <summary>Lists the items by rarity, the rarest first, with a heading for each rarity.</summary>
    IEnumerator ListItems(string poolId)
    {
        var items = DataContainers.Get<DatabaseItemsScriptable>();
        var pool = DataContainers.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolId)?.GetNormalizedProbabilities() ?? [];
        var entries = pool.Select(entry => (Kind: items.GetItemById(entry.itemConfigId)?.Data!, entry.probability))
            .Where(static entry => entry.Kind is not null)
            .OrderByDescending(static entry => GetItemSortingValue(entry.Kind, entry.probability));
        SceneObject? shelf = null;
        Rarity? last = null;
        var laid = 0;
        foreach (var (kind, probability) in entries)
        {
            if (last != kind.rarity)
                shelf = AddRaritySection(kind.rarity);
            last = kind.rarity;
            AddItem(shelf!, items.CreateRuntimeItem(kind.id, kind.id, default, ItemState.NORMAL, AppraisalStatus.UNAPPRAISABLE), probability);
            if (++laid % CardsPerFrame == 0)
                yield return null;
        }
    }

    SceneObject AddRaritySection(Rarity rarity)
    {
        var heading = HelperConvertAndFormat.FormatBold(
            HelperConvertAndFormat.FormatWithRarityColor($"{HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true)}:", rarity));
        itemList.Content.Object.Text(heading, Theme.Heading with { Size = 20 }).Object.SetSize(height: 28);
        return itemList.Content.Object.Grid(ItemCardFactory.CellSize, Columns);
    }

    static void AddItem(SceneObject shelf, RuntimeItemData item, float probability)
    {
        var card = shelf.ItemCard();
        // shows the probability at the position of the price
        card.txtPrice!.Content = HelperConvertAndFormat.FormatPercent($"{MathF.Round(probability * 100, 2)}");
        card.txtPrice = null;
        card.Fill(item).Forget();
    }

    static int GetItemSortingValue(ItemData item, float probability) =>
        (int)item.rarity * 100_000 + (item.HasCollection() ? 10_000 : 0) - (int)(probability * 1000);
}
