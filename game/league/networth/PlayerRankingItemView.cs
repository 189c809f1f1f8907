namespace Vantor.NetworthViews;

/// <summary>A player in the net worth ranking: his place, portrait and net worth. Buttons lead to his city and to the sources of his net worth.</summary>
public sealed class PlayerRankingItemView : FancyScrollRectCell<PlayerRankingData, ContextRanking>
{
    public const float Width = 616, Height = 62;

    static readonly BoxStyle lineStyle = Theme.Card with { Radius = 14, Edge = 4, Shadow = 0 },
        ownLine = lineStyle with { Fill = Colour.FromHex("FFF3CF"), FillBelow = null, EdgeColour = Theme.GoldRim };

    public Action<string>? visit;
    public Action? changeName;

    Text? rankingPositionText;
    Text playerName = null!, networthText = null!;
    Image character = null!;
    Image? networthTier;
    BoxGraphic? ground;
    SceneObject visitButton = null!;
    SceneObject? editButton;
    bool isFullLength;

    public PlayerRankingData? playerRankingData { get; private set; }

    static MilestonesNetworthConfigData Settings => DataContainers.Get<SettingsMilestoneNetworthScriptable>().Data;

    public static readonly PooledTemplate<FancyCell<PlayerRankingData, ContextRanking>> Cell = new("player", static parent => Build(parent));

    public static PlayerRankingItemView Build(SceneObject parent)
    {
        var row = parent.Child("player");
        row.Rect!.SizeDelta = new(Width, Height);
        row.Add<TextureLayer>();
        return row.Add<PlayerRankingItemView>(view =>
        {
            view.ground = row.Add<BoxGraphic>(static shape => shape.Style = lineStyle);
            view.rankingPositionText = row.Text("", Theme.Number with { Align = TextAlign.Centre, MinSize = 11 });
            view.rankingPositionText.Object.PinAt(new(0, 0.5f), new(50, 32), new(14, 2));
            var person = row.PlayerLine(46, 206, Theme.CardName with { Size = 17, Align = TextAlign.Left, Wraps = false });
            person.Object.PinAt(new(0, 0.5f), new(206, 46), new(72, 2));
            (view.character, view.playerName) = (person.userIcon, person.userNameText);
            view.networthTier = row.Picture(null, 44);
            view.networthTier.Object.PinAt(new(0, 0.5f), new(44), new(284, 2));
            view.networthText = row.Text("", Theme.Number with { Size = 19, Align = TextAlign.Left });
            view.networthText.Object.PinAt(new(0, 0.5f), new(140, 28), new(336, 2));
            row.IconButton(ButtonStyle.Go, "eye", view.OpenOtherPlayerReport, 44, "report").Object.PinAt(new(1, 0.5f), new(44), new(-62, 2));
            view.visitButton = row.IconButton(ButtonStyle.See, "home", view.Visit, 44, "visit").Object.PinAt(new(1, 0.5f), new(44), new(-10, 2));
            view.editButton = row.IconButton(ButtonStyle.See, "edit", () => view.changeName?.Invoke(), 44, "edit").Object
                .PinAt(new(1, 0.5f), new(44), new(-10, 2));
        });
    }

    /// <summary>Creates the view of one of the first three players, who stands on the podium with his name below.</summary>
    /// <param name="nameOffset">The position of the name, relative to the player's feet.</param>
    public static PlayerRankingItemView BuildPodiumPlayer(SceneObject parent, Vector2 nameOffset) => parent.Add<PlayerRankingItemView>(view =>
    {
        view.isFullLength = true;
        view.character = parent.Picture(null, new Vector2(190, 282));
        view.character.Object.PinAt(new(0.5f, 0), new(190, 282), new(0, -8));
        var plate = parent.Child("plate").PinAt(new(0.5f, 0), new(182, 92), nameOffset);
        plate.AddBackground(Theme.Tip);
        view.playerName = plate.Text("", Theme.TextOnGlass with { Size = 16, MinSize = 9, ReadsTags = false });
        view.playerName.Object.PinAt(new(0.5f, 1), new(176, 24), new(0, -6));
        view.networthText = plate.Text("", Theme.TextOnGlass with { Size = 15 });
        view.networthText.Object.PinAt(new(0.5f, 1), new(176, 20), new(0, -28));
        plate.IconButton(ButtonStyle.Go, "eye", view.OpenOtherPlayerReport, 36, "report").Object.PinAt(new(0.5f, 0), new(36), new(-26, 4));
        view.visitButton = plate.IconButton(ButtonStyle.See, "home", view.Visit, 36, "visit").Object.PinAt(new(0.5f, 0), new(36), new(26, 4));
    });

    public override void UpdateContent(PlayerRankingData itemData)
    {
        playerRankingData = itemData;
        rankingPositionText?.Content = $"{itemData.rankingPosition:N0}";
        playerName.Content = PlayerNameText.GetDisplayName(itemData.username);
        character.Picture = Icons.Portrait($"player_character{itemData.avatarIndex}{(isFullLength ? "-full" : "")}");
        networthText.Content = itemData.networth is { } networth ? $"{networth:N0}" : "";
        networthTier?.Picture = Icons.Portrait(Settings.GetIconForLevel(Settings.GetLevelForNetworth(itemData.networth ?? 0)));
        ground?.Style = itemData.isCurrentPlayer ? ownLine : lineStyle;
        editButton?.SetActive(itemData.isCurrentPlayer && changeName is not null);
        var visitData = DataContainers.Get<RuntimeVisitCityScriptable>().Data;
        // the player can't visit himself, or the city where he already is
        visitButton.SetActive(!itemData.isCurrentPlayer && !HelperCore.IsFeatureEnabled(FeatureToggle.DISABLE_VISIT_BY_RANKING)
            && visitData.IsFeatureUnlocked() && !(visitData.isVisiting && visitData.playerId == itemData.id));
    }

    void Visit()
    {
        if (playerRankingData is { } player)
            (visit ?? Context?.CallbackCellClickVisit)?.Invoke(player.id);
    }

    void OpenOtherPlayerReport()
    {
        if (playerRankingData is { } player)
            Send(new TriggerOtherPlayerReport(player));
    }
}
