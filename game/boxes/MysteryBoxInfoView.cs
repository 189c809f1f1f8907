using System.Globalization;

namespace Vantor.UI;

/// <summary>A box whose lid stands ajar, and beside it the packing list: what may be in it at the player's level, by the rule by which the server draws.</summary>
public sealed class MysteryBoxInfoView : Component
{
    public const string POPUP_MYSTERY_BOX_INFO = "POPUP_MYSTERY_BOX_INFO";

    const string REWARD_RANGE_FORMAT = "{0} {1} ~ {2}\n", REWARD_EXACT_FORMAT = "{0} {1}\n", MYSTERY_BOX_INFO_ITEMS = "mystery_box_info_items", COLLECTION_ICON_STRING = " <size=15><sprite=31/></size>";
    const float Width = 860, ListHeight = 470, BoxWidth = 280, ChanceWidth = 86, UnrollTime = 0.45f;

    static readonly TextStyle line = Theme.Body with { Size = 17, LineHeight = 1.3f, Wraps = false };

    public Text rewardsDetailsText = null!, itemNamesText = null!, itemProbabilitiesText = null!;
    public SceneObject[] itemGameObjects = [];

    Image box = null!;
    ScrollView paper = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("packing list").Filling();
        var view = home.Add<MysteryBoxInfoView>();
        var page = home.Dialog(new(Texts.Store, "mystery_box_info_title"), view.Fill, Width, ClosePopup).Page();
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void Fill(SceneObject panel)
    {
        var row = panel.Row(null, Theme.Wide, name: "box and list").Sized(height: ListHeight);
        var side = row.Column(null, Theme.Room, name: "box").Sized(BoxWidth);
        var place = side.Child("picture").Sized(height: BoxWidth);
        place.Child("disc").Pinned(new(0.5f), new(BoxWidth * 0.86f)).Painted(Theme.Disc);
        box = place.Picture(null, BoxWidth);
        box.Object.Pinned(new(0.5f), new(BoxWidth * 0.92f));
        rewardsDetailsText = side.Text("", Theme.Number with { Size = 21, LineHeight = 1.35f, Align = TextAlign.Centre });
        var list = row.Child("list").Sized(grow: 1);
        list.Add<Shape>(static shape => shape.Style = Theme.Well with { Fill = Colour.White, FillBelow = Colour.FromHex("FBF3E0") });
        paper = list.Scroll(content =>
        {
            var columns = content.Row(null, Theme.Gap, name: "finds");
            itemNamesText = columns.Text("", line);
            itemNamesText.Object.Sized(grow: 1);
            itemProbabilitiesText = columns.Text("", line with { Align = TextAlign.Right });
            itemProbabilitiesText.Object.Sized(ChanceWidth);
        }, padding: new Edges(Theme.Room));
        paper.Object.Filling(4);
        itemGameObjects = [list];
    }

    void FillView()
    {
        if (Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(MysteryBoxInfoDoor.BoxId) is not { } mysteryBox)
            return;
        var content = mysteryBox.GetContent(Containers.Get<RuntimePlayerStatusScriptable>().Data.level);
        var items = content.itemRewards is { min: > 0 } own ? own : null;
        box.Picture = Icons.Portrait($"{RewardPictures.ModelOfBox(mysteryBox.id)}-open");
        rewardsDetailsText.Content = string.Concat(content.rewards.Select(static range => FormatReward(HelperConvertAndFormat.GetTextIcon(range.rewardType, range.rewardSubType ?? ""), range.min, range.max)))
            + (items is null ? "" : FormatReward(StringTables.Get(Texts.Store, MYSTERY_BOX_INFO_ITEMS), items.min, items.max));
        foreach (var one in itemGameObjects)
            one.SetActive(items is not null);
        if (items is not null)
            FillItemsProbabilities(items.poolConfigId);
        paper.Position = new(0, 1);
        // the list unrolls from above
        paper.Object.LocalScale = new(1, 0.05f, 1);
        paper.Object.TweenScale(Vector3.One, UnrollTime, Ease.BackOut, 0.15f);
    }

    public static string FormatReward(string preText, int min, int max) => min == max
        ? string.Format(REWARD_EXACT_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min))
        : string.Format(REWARD_RANGE_FORMAT, preText, HelperConvertAndFormat.FormatNumber(min), HelperConvertAndFormat.FormatNumber(max));

    /// <summary>The rarest first, with an empty line between the rarities; both columns keep the same lines.</summary>
    void FillItemsProbabilities(string poolId)
    {
        var items = Containers.Get<DatabaseItemsScriptable>();
        var pool = Containers.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolId)?.GetNormalizedProbabilities() ?? [];
        var (names, chances) = (new StringBuilder(), new StringBuilder());
        Rarity? last = null;
        foreach (var (kind, probability) in pool.Select(entry => (items.GetItemById(entry.itemConfigId)?.Data, entry.probability)).Where(static entry => entry.Data is not null).OrderByDescending(static entry => GetItemSortingValue(entry.Data!, entry.probability)))
        {
            if (last != kind!.rarity)
            {
                names.Append(last is null ? "" : "\n").Append(HelperConvertAndFormat.FormatBold(HelperConvertAndFormat.FormatWithRarityColor($"{HelperCore.GetLocalizedRarity(kind.rarity, firstLetterUppercase: true)}:", kind.rarity))).Append('\n');
                chances.Append(last is null ? "\n" : "\n\n");
                last = kind.rarity;
            }
            names.Append(StringTables.Get(Texts.Items, kind.id)).Append(kind.HasCollection() ? COLLECTION_ICON_STRING : "").Append('\n');
            chances.Append(HelperConvertAndFormat.FormatPercent($"{MathF.Round(probability * 100, 2)}")).Append('\n');
        }
        (itemNamesText.Content, itemProbabilitiesText.Content) = (names.ToString(), chances.ToString());
    }

    static int GetItemSortingValue(ItemData item, float probability) => (int)item.rarity * 100_000 + (item.HasCollection() ? 10_000 : 0) - (int)(probability * 1000);
}
