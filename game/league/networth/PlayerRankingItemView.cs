namespace Vantor.NetworthViews;

/// <summary>A player in the net worth ranking, with place, portrait and net worth.
/// Buttons lead to this player's city and to the sources of the net worth.</summary>
public sealed class PlayerRankingItemView : FancyScrollRectCell<PlayerRankingData, ContextRanking>
{
    public const float RowWidth = 616, RowHeight = 62;

    const float ButtonSize = 44;

    static readonly BoxStyle
        rowStyle = Theme.Card with { CornerRadius = 14, EdgeHeight = 4, ShadowWidth = 0 },
        ownRowStyle = rowStyle with { FillColour = Colour.FromHex("FFF3CF"), GradientBottomColour = null, EdgeColour = Theme.GoldFrame };

    /// <summary>Called with the player's id when the player's city must be visited. Null in the list, which has a callback for all rows.</summary>
    public Action<string>? onVisit;
    public Action? onChangeName;

    Text? rankingPositionText;
    Text playerName = null!, networthText = null!;
    Image character = null!;
    Image? levelPicture;
    BoxGraphic? background;
    SceneObject visitButton = null!;
    SceneObject? editButton;

    /// <summary>True on the podium. Rows of the list show only a portrait.</summary>
    bool showsFullFigure;

    public PlayerRankingData? playerRankingData { get; private set; }

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static readonly PooledTemplate<ReusableCell<PlayerRankingData, ContextRanking>> CellTemplate = new("player", static parent => AddRow(parent));

    /// <summary>Adds a row. From left to right, it shows the player's place, the player, the net worth, and two buttons.</summary>
    public static PlayerRankingItemView AddRow(SceneObject parent)
    {
        var row = parent.AddChild("player");
        row.Rect!.SizeDelta = new(RowWidth, RowHeight);

        // the row can be scrolled without being painted again
        row.Add<CachedUiLayer>();
        return row.Add<PlayerRankingItemView>(view =>
        {
            view.background = row.Add<BoxGraphic>(static shape => shape.Style = rowStyle);
            view.BuildPlaceAndPlayer(row);
            view.BuildNetworth(row);
            view.BuildRowButtons(row);
        });
    }

    /// <summary>Adds the player's place in the ranking, portrait and name.</summary>
    void BuildPlaceAndPlayer(SceneObject row)
    {
        rankingPositionText = row.AddEmptyText(Theme.Number with { Align = TextAlign.Centre, MinFontSize = 11 });
        PlaceInRow(rankingPositionText, distanceFromLeft: 14, width: 50, height: 32);

        const float portraitSize = 46, playerWidth = 206;
        var nameStyle = Theme.CardName with { FontSize = 17, Align = TextAlign.Left, Wraps = false };
        var player = row.AddPlayerRow(portraitSize, playerWidth, nameStyle);
        PlaceInRow(player, distanceFromLeft: 72, playerWidth, portraitSize);
        character = player.userIcon;
        playerName = player.userNameText;
    }

    /// <summary>Adds the picture of the player's net worth level, and the net worth at its right.</summary>
    void BuildNetworth(SceneObject row)
    {
        const float pictureX = 284, pictureSize = 44, textX = pictureX + pictureSize + Theme.SpacingXS;
        levelPicture = row.AddEmptyPicture(pictureSize);
        PlaceInRow(levelPicture, pictureX, pictureSize, pictureSize);
        networthText = row.AddEmptyText(Theme.Number with { FontSize = 19, Align = TextAlign.Left });
        PlaceInRow(networthText, textX, width: 140, height: 28);
    }

    /// <summary>Places a part of the row at half its height, slightly above the middle because of the card's lower edge.</summary>
    static void PlaceInRow(Component part, float distanceFromLeft, float width, float height) =>
        part.PinAt(Anchor.Left, size: new(width, height), offset: new(distanceFromLeft, 2));

    void BuildRowButtons(SceneObject row)
    {
        // distances from the right edge of the row
        const float lastButtonDistance = 10, reportButtonDistance = lastButtonDistance + ButtonSize + Theme.SpacingXS;
        var reportButton = row.AddIconButton(ButtonStyle.Accent, "eye", OpenOtherPlayerReport, ButtonSize, "report");
        reportButton.PinAt(Anchor.Right, size: new(ButtonSize), offset: new(-reportButtonDistance, 2));

        // these two buttons have the same place, because players can't visit themselves, and can edit only their own name
        visitButton = row.AddIconButton(ButtonStyle.Navigation, "home", VisitPlayer, ButtonSize, "visit").Object;
        visitButton.PinAt(Anchor.Right, size: new(ButtonSize), offset: new(-lastButtonDistance, 2));
        editButton = row.AddIconButton(ButtonStyle.Navigation, "edit", () => onChangeName?.Invoke(), ButtonSize, "edit").Object;
        editButton.PinAt(Anchor.Right, size: new(ButtonSize), offset: new(-lastButtonDistance, 2));
    }

    /// <summary>Creates the view of one of the first three players, who stands on the podium above a sign with the name.</summary>
    /// <param name="nameOffset">The position of the name, relative to the player's feet.</param>
    public static PlayerRankingItemView AddPodiumPlayer(SceneObject parent, Vector2 nameOffset) => parent.Add<PlayerRankingItemView>(view =>
    {
        view.showsFullFigure = true;
        view.character = parent.AddEmptyPicture(new Vector2(190, 282));
        view.character.PinAt(Anchor.Bottom, size: new(190, 282), offset: new(0, -8));
        view.BuildPodiumSign(parent.AddChild("plate").PinAt(Anchor.Bottom, size: new(182, 92), offset: nameOffset));
    });

    /// <summary>Builds the sign with the player's name and net worth, and two small buttons below them.</summary>
    void BuildPodiumSign(SceneObject sign)
    {
        sign.AddBackground(Theme.Tooltip);

        const float textWidth = 176, nameTop = 6, networthTop = 28;
        playerName = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 9, ReadsTags = false });
        playerName.PinAt(Anchor.Top, size: new(textWidth, 24), offset: new(0, -nameTop));
        networthText = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        networthText.PinAt(Anchor.Top, size: new(textWidth, 20), offset: new(0, -networthTop));

        const float buttonSize = 36, distanceFromMiddle = 26;
        var reportButton = sign.AddIconButton(ButtonStyle.Accent, "eye", OpenOtherPlayerReport, buttonSize, "report");
        reportButton.PinAt(Anchor.Bottom, size: new(buttonSize), offset: new(-distanceFromMiddle, 4));
        visitButton = sign.AddIconButton(ButtonStyle.Navigation, "home", VisitPlayer, buttonSize, "visit").Object;
        visitButton.PinAt(Anchor.Bottom, size: new(buttonSize), offset: new(distanceFromMiddle, 4));
    }

    /// <summary>Shows a player. The parts that can be null exist only in the rows of the list, and not on the podium.</summary>
    public override void UpdateContent(PlayerRankingData itemData)
    {
        playerRankingData = itemData;
        rankingPositionText?.Content = $"{itemData.rankingPosition:N0}";
        playerName.Content = PlayerNameText.GetDisplayName(itemData.username);
        var portraitName = $"player_character{itemData.avatarIndex}";
        character.Picture = Icons.GetModelPicture(showsFullFigure ? portraitName + "-full" : portraitName);
        background?.Style = itemData.isCurrentPlayer ? ownRowStyle : rowStyle;

        networthText.Content = $"{itemData.networth:N0}";
        var networthLevel = Settings.GetLevelForNetworth(itemData.networth ?? 0);
        levelPicture?.Picture = Icons.GetModelPicture(Settings.GetIconForLevel(networthLevel));

        var canEditName = itemData.isCurrentPlayer && onChangeName is not null;
        editButton?.SetActive(canEditName);
        visitButton.SetActive(CanVisit(itemData));
    }

    /// <summary>Returns whether the button that leads to a player's city is shown.</summary>
    static bool CanVisit(PlayerRankingData player)
    {
        var visitData = GameData.Get<RuntimeVisitCityScriptable>().Data;
        var isFeatureAvailable = !HelperCore.IsFeatureEnabled(FeatureToggle.DISABLE_VISIT_BY_RANKING) && visitData.IsFeatureUnlocked();
        var isAlreadyVisited = visitData.isVisiting && visitData.playerId == player.id;
        return isFeatureAvailable && !player.isCurrentPlayer && !isAlreadyVisited;
    }

    void VisitPlayer()
    {
        if (playerRankingData is null)
            return;

        var visitCity = onVisit ?? Context?.CallbackCellClickVisit;
        visitCity?.Invoke(playerRankingData.id);
    }

    void OpenOtherPlayerReport()
    {
        if (playerRankingData is not null)
            Send(new TriggerOtherPlayerReport(playerRankingData));
    }
}
