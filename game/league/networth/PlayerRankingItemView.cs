namespace Vantor.NetworthViews;

/// <summary>A player in the net worth ranking, with place, portrait and net worth.
/// Buttons lead to this player's city and to the sources of the net worth.</summary>
public sealed class PlayerRankingItemView : FancyScrollRectCell<PlayerRankingData, ContextRanking>
{
    public const float RowWidth = 616, RowHeight = 62;

    static readonly BoxStyle rowStyle = Theme.Card with { CornerRadius = 14, EdgeHeight = 4, ShadowWidth = 0 },
        ownRowStyle = rowStyle with { FillColour = Colour.FromHex("FFF3CF"), GradientBottomColour = null, EdgeColour = Theme.GoldFrame };

    public Action<string>? onVisit;
    public Action? onChangeName;

    Text? rankingPositionText;
    Text playerName = null!, networthText = null!;
    Image character = null!;
    Image? networthTier;
    BoxGraphic? background;
    SceneObject visitButton = null!;
    SceneObject? editButton;
    bool showsFullFigure;

    public PlayerRankingData? playerRankingData { get; private set; }

    static MilestonesNetworthConfigData Settings => GameData.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static readonly PooledTemplate<ReusableCell<PlayerRankingData, ContextRanking>> CellTemplate = new("player", static parent => AddRow(parent));

    public static PlayerRankingItemView AddRow(SceneObject parent)
    {
        var row = parent.AddChild("player");
        row.Rect!.SizeDelta = new(RowWidth, RowHeight);
        row.Add<CachedUiLayer>();
        return row.Add<PlayerRankingItemView>(view =>
        {
            view.background = row.Add<BoxGraphic>(static shape => shape.Style = rowStyle);
            view.rankingPositionText = row.AddEmptyText(Theme.Number with { Align = TextAlign.Centre, MinFontSize = 11 });
            view.rankingPositionText.PinAt(Anchor.Left, size: new(50, 32), offset: new(14, 2));
            var person = row.AddPlayerRow(46, 206, Theme.CardName with { FontSize = 17, Align = TextAlign.Left, Wraps = false });
            person.PinAt(Anchor.Left, size: new(206, 46), offset: new(72, 2));
            view.character = person.userIcon;
            view.playerName = person.userNameText;
            view.networthTier = row.AddEmptyPicture(44);
            view.networthTier.PinAt(Anchor.Left, size: new(44), offset: new(284, 2));
            view.networthText = row.AddEmptyText(Theme.Number with { FontSize = 19, Align = TextAlign.Left });
            view.networthText.PinAt(Anchor.Left, size: new(140, 28), offset: new(336, 2));
            row.AddIconButton(ButtonStyle.Accent, "eye", view.OpenOtherPlayerReport, 44, "report").PinAt(Anchor.Right, size: new(44), offset: new(-62, 2));
            view.visitButton = row.AddIconButton(ButtonStyle.Navigation, "home", view.VisitPlayer, 44, "visit").Object
                .PinAt(Anchor.Right, size: new(44), offset: new(-10, 2));
            view.editButton = row.AddIconButton(ButtonStyle.Navigation, "edit", () => view.onChangeName?.Invoke(), 44, "edit").Object
                .PinAt(Anchor.Right, size: new(44), offset: new(-10, 2));
        });
    }

    /// <summary>Creates the view of one of the first three players, who stands on the podium above a sign with the name.</summary>
    /// <param name="nameOffset">The position of the name, relative to the player's feet.</param>
    public static PlayerRankingItemView AddPodiumPlayer(SceneObject parent, Vector2 nameOffset) => parent.Add<PlayerRankingItemView>(view =>
    {
        view.showsFullFigure = true;
        view.character = parent.AddEmptyPicture(new Vector2(190, 282));
        view.character.PinAt(Anchor.Bottom, size: new(190, 282), offset: new(0, -8));
        var plate = parent.AddChild("plate").PinAt(Anchor.Bottom, size: new(182, 92), offset: nameOffset);
        plate.AddBackground(Theme.Tooltip);
        view.playerName = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 9, ReadsTags = false });
        view.playerName.PinAt(Anchor.Top, size: new(176, 24), offset: new(0, -6));
        view.networthText = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        view.networthText.PinAt(Anchor.Top, size: new(176, 20), offset: new(0, -28));
        plate.AddIconButton(ButtonStyle.Accent, "eye", view.OpenOtherPlayerReport, 36, "report").PinAt(Anchor.Bottom, size: new(36), offset: new(-26, 4));
        view.visitButton = plate.AddIconButton(ButtonStyle.Navigation, "home", view.VisitPlayer, 36, "visit").Object.PinAt(Anchor.Bottom, new(36), new(26, 4));
    });

    public override void UpdateContent(PlayerRankingData itemData)
    {
        playerRankingData = itemData;
        rankingPositionText?.Content = $"{itemData.rankingPosition:N0}";
        playerName.Content = PlayerNameText.GetDisplayName(itemData.username);
        character.Picture = Icons.GetPortrait($"player_character{itemData.avatarIndex}{(showsFullFigure ? "-full" : "")}");
        networthText.Content = itemData.networth is { } networth ? $"{networth:N0}" : "";
        networthTier?.Picture = Icons.GetPortrait(Settings.GetIconForLevel(Settings.GetLevelForNetworth(itemData.networth ?? 0)));
        background?.Style = itemData.isCurrentPlayer ? ownRowStyle : rowStyle;
        editButton?.SetActive(itemData.isCurrentPlayer && onChangeName is not null);
        var visitData = GameData.Get<RuntimeVisitCityScriptable>().Data;

        // hides the button in the player's own row, and in the row of the player whose city is being visited already
        visitButton.SetActive(!itemData.isCurrentPlayer && !HelperCore.IsFeatureEnabled(FeatureToggle.DISABLE_VISIT_BY_RANKING)
            && visitData.IsFeatureUnlocked() && !(visitData.isVisiting && visitData.playerId == itemData.id));
    }

    void VisitPlayer()
    {
        if (playerRankingData is { } player)
            (onVisit ?? Context?.CallbackCellClickVisit)?.Invoke(player.id);
    }

    void OpenOtherPlayerReport()
    {
        if (playerRankingData is { } player)
            Send(new TriggerOtherPlayerReport(player));
    }
}
