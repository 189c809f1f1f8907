namespace Vantor.UI;

/// <summary>A popup that lists the items which a mystery box can contain at the player's level, with their probabilities.</summary>
public sealed class MysteryBoxInfoView : Component
{
    public const string POPUP_MYSTERY_BOX_INFO = "POPUP_MYSTERY_BOX_INFO";

    const string REWARD_RANGE_FORMAT = "{0} {1} ~ {2}", REWARD_EXACT_FORMAT = "{0} {1}", MYSTERY_BOX_INFO_ITEMS = "mystery_box_info_items";
    const float Width = 1064, ListHeight = 470, BoxWidth = 300, BoxSize = 250, BelowTopBar = -40;
    const int Columns = 5;

    /// <summary>Number of cards created per frame, because a box can contain a hundred different items.</summary>
    const int CardsAtOnce = 10;

    public SceneObject[] itemGameObjects = [];

    Image box = null!;
    SceneObject ranges = null!;
    ScrollView finds = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("packing list").Filling();
        var view = home.Add<MysteryBoxInfoView>();
        var page = home.Dialog(new(Texts.Store, "mystery_box_info_title"), view.Fill, Width, ClosePopup).Page();
        home.Find("panel")!.Rect!.AnchoredPosition = new(0, BelowTopBar);
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void Fill(SceneObject panel)
    {
        var row = panel.Row(null, Theme.Wide, name: "box and finds").Sized(height: ListHeight);
        var side = row.Column(null, Theme.Gap, name: "box").Sized(BoxWidth);
        side.Get<ColumnGroup>()!.Alignment = new(0.5f);
        var place = side.Child("picture").Sized(height: BoxWidth);
        place.Child("disc").Pinned(new(0.5f), new(BoxSize)).Painted(Theme.Disc);
        var light = place.Icon("glow", BoxWidth);
        light.Object.Pinned(new(0.5f), new(BoxWidth));
        light.Tint = Theme.GoldLight;
        box = place.Picture(null, BoxSize);
        box.Object.Pinned(new(0.5f), new(BoxSize));
        ranges = side.Column(null, Theme.Gap, new Edges(Theme.Wide, 0), "ranges");
        var list = row.Child("finds").Sized(grow: 1);
        list.Add<Shape>(static shape => shape.Style = Theme.Well);
        finds = list.Scroll(static _ => { }, gap: Theme.Space, padding: new Edges(Theme.Room, Theme.Room, Theme.Room, Theme.Wide));
        finds.Object.Filling(4);
        itemGameObjects = [list];
    }

    void FillView()
    {
        if (Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(MysteryBoxInfoDoor.BoxId) is not { } mysteryBox)
            return;
        var content = mysteryBox.GetContent(Containers.Get<RuntimePlayerStatusScriptable>().Data.level);
        var items = content.itemRewards is { min: > 0 } own ? own : null;
        box.Picture = Icons.Portrait($"{RewardPictures.ModelOfBox(mysteryBox.id)}-open");
        Clear(ranges);
        foreach (var range in content.rewards)
            AddRange(FormatReward(HelperConvertAndFormat.GetTextIcon(range.rewardType, range.rewardSubType ?? ""), range.min, range.max));
        if (items is not null)
            AddRange(FormatReward(StringTables.Get(Texts.Store, MYSTERY_BOX_INFO_ITEMS), items.min, items.max));
        foreach (var one in itemGameObjects)
            one.SetActive(items is not null);
        Clear(finds.Content.Object);
        finds.Position = new(0, 1);
        if (items is not null)
            StartRoutine(nameof(LayOut), LayOut(items.poolConfigId));
    }

    static void Clear(SceneObject home)
    {
        foreach (var one in home.Children.ToArray())
            one.Destroy();
    }

    void AddRange(string words)
    {
        var chip = ranges.Child("range").Sized(height: 44);
        chip.Painted(Theme.Chip);
        chip.Text(words, Theme.Number with { Size = 20, Align = TextAlign.Centre }).Object.Filling(Theme.Space);
    }

    public static string FormatReward(string preText, int min, int max) => min == max
        ? string.Format(REWARD_EXACT_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min))
        : string.Format(REWARD_RANGE_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min), HelperConvertAndFormat.FormatNumber(max));

    /// <summary>Lists the items by rarity, the rarest first, with a heading for each rarity.</summary>
    IEnumerator LayOut(string poolId)
    {
        var items = Containers.Get<DatabaseItemsScriptable>();
        var pool = Containers.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolId)?.GetNormalizedProbabilities() ?? [];
        var entries = pool.Select(entry => (Kind: items.GetItemById(entry.itemConfigId)?.Data!, entry.probability)).Where(static entry => entry.Kind is not null)
            .OrderByDescending(static entry => GetItemSortingValue(entry.Kind, entry.probability));
        SceneObject? shelf = null;
        Rarity? last = null;
        var laid = 0;
        foreach (var (kind, probability) in entries)
        {
            if (last != kind.rarity)
                shelf = AddShelf(kind.rarity);
            last = kind.rarity;
            AddFind(shelf!, items.CreateRuntimeItem(kind.id, kind.id, default, ItemState.NORMAL, AppraisalStatus.UNAPPRAISABLE), probability);
            if (++laid % CardsAtOnce == 0)
                yield return null;
        }
    }

    SceneObject AddShelf(Rarity rarity)
    {
        var heading = HelperConvertAndFormat.FormatBold(HelperConvertAndFormat.FormatWithRarityColor($"{HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true)}:", rarity));
        finds.Content.Object.Text(heading, Theme.Heading with { Size = 20 }).Object.Sized(height: 28);
        return finds.Content.Object.Grid(ItemCards.CellSize, Columns);
    }

    static void AddFind(SceneObject shelf, RuntimeItemData item, float probability)
    {
        var card = shelf.ItemCard();
        // shows the probability at the position of the price
        card.txtPrice!.Content = HelperConvertAndFormat.FormatPercent($"{MathF.Round(probability * 100, 2)}");
        card.txtPrice = null;
        card.Fill(item).Forget();
    }

    static int GetItemSortingValue(ItemData item, float probability) => (int)item.rarity * 100_000 + (item.HasCollection() ? 10_000 : 0) - (int)(probability * 1000);
}
