using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>A popup that shows the items with which another player takes part in the league.</summary>
public sealed class PlayerItemsLeaguePopup : Component
{
    const float PopupWidth = 1040, SlotWidth = 150;

    readonly List<(Image Picture, Text Name, Text Score)> itemSlots = [];
    PlayerLeagueRankingItemView playerLeagueRankingItemView = null!;
    Image playerImage = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("finds of a player").FillParent();
        var view = root.Add<PlayerItemsLeaguePopup>();
        var dialog = root.AddDialog(GetLeagueText("finds_of_player"), view.BuildContent, PopupWidth, LeaguePopupFactory.CloseCurrentPopup);
        var page = dialog.ConvertToPage(LeaguePageNames.PlayerItemsPopup);
        page.onEnterPage.Add(view.OnEnterPage);
        return page;
    }

    void BuildContent(SceneObject body)
    {
        var stage = body.AddChild("stage").SetSize(height: 300);
        stage.AddBackground(new BoxStyle { FillColour = Colour.FromHex("24406A"), GradientBottomColour = Colour.FromHex("3A5F94"), CornerRadius = 18 });
        stage.Add<ClipMask>();

        playerImage = stage.AddEmptyPicture(236);
        playerImage.PinAt(Anchor.BottomLeft, size: new(236), offset: new(-26, -16));
        for (var index = 0; index < LeagueHall.PlinthCount; index++)
            itemSlots.Add(AddItemSlot(stage, index));

        // the player's row from the ranking
        var rowArea = body.AddChild("line").SetSize(height: PlayerLeagueRankingItemView.RowHeight + 6);
        playerLeagueRankingItemView = PlayerLeagueRankingItemView.AddRow(rowArea);
        playerLeagueRankingItemView.PinAt(Anchor.Centre, size: new(690, PlayerLeagueRankingItemView.RowHeight));

        // hides the row's button, because it would open this popup
        var itemsButton = playerLeagueRankingItemView.Object.Find("finds")!;
        itemsButton.SetActive(false);
    }

    /// <summary>Adds a plinth with an item's picture. The item's name is above it and its score below.</summary>
    static (Image Picture, Text Name, Text Score) AddItemSlot(SceneObject stage, int index)
    {
        var slot = stage.AddChild($"plinth {index + 1}");
        slot.PinAt(Anchor.BottomLeft, size: new(SlotWidth, 292), offset: new(188 + index * (SlotWidth + 3), 0));
        slot.AddPicture(Icons.GetPortrait("pedestal"), 140).PinAt(Anchor.Bottom, size: new(140), offset: new(0, 16));

        var picture = slot.AddEmptyPicture(124);
        picture.PinAt(Anchor.Bottom, size: new(124), offset: new(0, 108));

        var name = slot.AddEmptyText(Theme.TextOnPicture with { FontSize = 15, MinFontSize = 9, Wraps = true });
        name.PinAt(Anchor.Top, size: new(SlotWidth - 8, 42), offset: new(0, -8));

        var score = slot.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
        score.PinAt(Anchor.Bottom, size: new(SlotWidth, 26), offset: new(0, 4));
        return (picture, name, score);
    }

    void OnEnterPage()
    {
        var entry = GameData.League.selectedPlayerRanking;
        if (entry is null)
            return;

        playerLeagueRankingItemView.UpdateContent(entry);
        playerImage.Picture = Icons.GetPortrait($"player_character{entry.playerInfo.avatarIndex}-happy-half");
        for (var index = 0; index < itemSlots.Count; index++)
        {
            var (picture, name, score) = itemSlots[index];
            var item = entry.GetSlot(slotNumber: index + 1)?.item;

            // an empty slot shows nothing
            picture.Object.SetActive(item is not null);
            picture.Picture = item is null ? null : Icons.GetPortrait(item.itemConfigId);
            name.Content = item?.GetItemName() ?? "";
            score.Content = item is null ? "" : GetScoreText(item);
        }
    }

    /// <summary>Returns an item's score in the league. An arrow follows if the item gets this week's bonus.</summary>
    static string GetScoreText(RuntimeItemData item)
    {
        var networthIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH);
        var bonusMark = GameData.League.ItemHasBonus(item) ? " " + HelperConvertAndFormat.GetTextIcon(EnumIcons.UP) : "";
        return $"{networthIcon} {GameData.League.CalculateItemNetworth(item):N0}{bonusMark}";
    }
}
