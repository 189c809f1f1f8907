using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>A popup that shows the items with which another player takes part in the league.</summary>
public sealed class PlayerItemsLeaguePopup : Component
{
    const float PopupWidth = 1040, StageHeight = 300, PlayerPictureSize = 236;

    /// <summary>The width of the area for one plinth, and the distance of the first area from the left side, where the player's picture is.</summary>
    const float SlotWidth = 150, FirstSlotX = 188;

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
        var stage = body.AddChild("stage").SetSize(height: StageHeight);
        stage.AddBackground(new BoxStyle { FillColour = Colour.FromHex("24406A"), GradientBottomColour = Colour.FromHex("3A5F94"), CornerRadius = 18 });
        stage.Add<ClipMask>();

        // the player's picture extends beyond the corner of the stage, which cuts off its edges
        playerImage = stage.AddEmptyPicture(PlayerPictureSize);
        playerImage.PinAt(Anchor.BottomLeft, size: new(PlayerPictureSize), offset: new(-26, -16));
        for (var index = 0; index < LeagueHall.PlinthCount; index++)
            itemSlots.Add(AddItemSlot(stage, index));
        AddRankingRow(body);
    }

    /// <summary>Adds the player's row from the ranking, but without its button, which would open this popup.</summary>
    void AddRankingRow(SceneObject body)
    {
        const float rowHeight = PlayerLeagueRankingItemView.RowHeight, spaceAroundRow = 6;
        var rowArea = body.AddChild("line").SetSize(height: rowHeight + spaceAroundRow);
        playerLeagueRankingItemView = PlayerLeagueRankingItemView.AddRow(rowArea);
        playerLeagueRankingItemView.PinAt(Anchor.Centre, size: new(PlayerLeagueRankingItemView.RowWidth, rowHeight));

        var itemsButton = playerLeagueRankingItemView.Object.Find("finds")!;
        itemsButton.SetActive(false);
    }

    /// <summary>Adds a plinth with an item's picture. The item's name is above it and its score below.</summary>
    static (Image Picture, Text Name, Text Score) AddItemSlot(SceneObject stage, int index)
    {
        const float spaceBetweenSlots = 3, slotHeight = StageHeight - 8;
        var slotX = FirstSlotX + index * (SlotWidth + spaceBetweenSlots);
        var slot = stage.AddChild($"plinth {index + 1}").PinAt(Anchor.BottomLeft, size: new(SlotWidth, slotHeight), offset: new(slotX, 0));

        // distances from the lower edge of the stage
        const float scoreY = 4, plinthY = 16, itemY = 108;
        const float plinthSize = 140, itemSize = 124, nameHeight = 42, scoreHeight = 26;
        slot.AddPicture(Icons.GetModelPicture("pedestal"), plinthSize).PinAt(Anchor.Bottom, size: new(plinthSize), offset: new(0, plinthY));
        var picture = slot.AddEmptyPicture(itemSize);
        picture.PinAt(Anchor.Bottom, size: new(itemSize), offset: new(0, itemY));

        var name = slot.AddEmptyText(Theme.TextOnPicture with { FontSize = 15, MinFontSize = 9, Wraps = true });
        name.PinAt(Anchor.Top, size: new(SlotWidth - Theme.SpacingXS, nameHeight), offset: new(0, -Theme.SpacingXS));
        var score = slot.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
        score.PinAt(Anchor.Bottom, size: new(SlotWidth, scoreHeight), offset: new(0, scoreY));
        return (picture, name, score);
    }

    void OnEnterPage()
    {
        // RankingMenuView sets this value before it opens the popup
        var entry = GameData.League.selectedPlayerRanking;
        if (entry is null)
            return;

        playerLeagueRankingItemView.UpdateContent(entry);
        playerImage.Picture = Icons.GetModelPicture($"player_character{entry.playerInfo.avatarIndex}-happy-half");
        for (var index = 0; index < itemSlots.Count; index++)
            ShowItem(itemSlots[index], entry.GetSlot(slotNumber: index + 1)?.item);
    }

    /// <summary>Shows an item on its plinth, with its name and score. null leaves the plinth empty.</summary>
    static void ShowItem((Image Picture, Text Name, Text Score) slot, RuntimeItemData? item)
    {
        slot.Picture.Object.SetActive(item is not null);
        slot.Picture.Picture = item is null ? null : Icons.GetModelPicture(item.itemConfigId);
        slot.Name.Content = item?.GetItemName() ?? "";
        slot.Score.Content = item is null ? "" : GetScoreText(item);
    }

    /// <summary>Returns an item's score in the league. An arrow follows if the item gets this week's bonus.</summary>
    static string GetScoreText(RuntimeItemData item)
    {
        var networthIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH);
        var bonusMark = GameData.League.ItemHasBonus(item) ? " " + HelperConvertAndFormat.GetTextIcon(EnumIcons.UP) : "";
        return $"{networthIcon} {GameData.League.CalculateItemNetworth(item):N0}{bonusMark}";
    }
}
