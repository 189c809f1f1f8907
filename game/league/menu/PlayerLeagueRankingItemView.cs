namespace Vantor.League;

/// <summary>A row in the ranking of the player's league group. Its colour shows whether that player will be promoted, stay, or be demoted.</summary>
public sealed class PlayerLeagueRankingItemView : FancyScrollRectCell<PlayerLeagueRankingData, ContextLeagueRanking>
{
    public const float RowWidth = 690, RowHeight = 62;

    static readonly Dictionary<PlayerLeagueAllocation, BoxStyle> backgrounds = new()
    {
        [PlayerLeagueAllocation.UP] = CreateBackground("E4F7E2", "8CD79A"),
        [PlayerLeagueAllocation.STAY] = CreateBackground("FFFFFF", "DCCDAE"),
        [PlayerLeagueAllocation.DOWN] = CreateBackground("FBE3DE", "EBA79B"),
        [PlayerLeagueAllocation.NONE] = CreateBackground("FFFFFF", "DCCDAE"),
    };

    static BoxStyle CreateBackground(string fillColour, string edgeColour) => Theme.Card with
    {
        FillColour = Colour.FromHex(fillColour),
        GradientBottomColour = null,
        EdgeColour = Colour.FromHex(edgeColour),
        CornerRadius = 14,
        EdgeHeight = 4,
        ShadowWidth = 0,
    };

    static readonly string[] medals = ["medal_1", "medal_2", "medal_3"];

    public UIPlayerLeague playerLeagueUI = null!;
    public RewardsGridView rewardsGridView = null!;
    public SceneObject positionText = null!, ownRowFrame = null!;
    public Image positionIcon = null!;

    BoxGraphic rowBackground = null!;

    public PlayerLeagueRankingData? playerLeagueRankingData { get; private set; }

    public static readonly PooledTemplate<ReusableCell<PlayerLeagueRankingData, ContextLeagueRanking>> CellTemplate = new("line",
        static parent => AddRow(parent));

    /// <summary>Adds a row. From left to right, it shows the player's place, the player, the items and their score, the rewards, and a button.</summary>
    public static PlayerLeagueRankingItemView AddRow(SceneObject parent)
    {
        var row = parent.AddChild("line");
        row.Rect!.SizeDelta = new(RowWidth, RowHeight);
        row.Add<CachedUiLayer>();
        return row.Add<PlayerLeagueRankingItemView>(static view => view.BuildContent());
    }

    /// <summary>Builds the parts of the row from left to right.</summary>
    void BuildContent()
    {
        // UpdateContent chooses another background if the player will be promoted or demoted
        rowBackground = Object.Add<BoxGraphic>(static shape => shape.Style = backgrounds[PlayerLeagueAllocation.STAY]);

        // a frame around the player's own row
        ownRowFrame = Object.AddChild("you").FillParent(margin: -2);
        ownRowFrame.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 3.5f });

        playerLeagueUI = Object.Add<UIPlayerLeague>();
        BuildPlace();
        BuildPlayer();
        BuildItemCountAndScore();
        BuildRewardsAndButton();
    }

    /// <summary>Builds the number of the player's place, and the medal that replaces it for the first places.</summary>
    void BuildPlace()
    {
        var placeNumber = PlaceInRow(Object.AddEmptyText(Theme.Number with { Align = TextAlign.Centre }), x: 8, width: 48, height: 34);
        playerLeagueUI.positionText = placeNumber;
        positionText = placeNumber.Object;
        positionIcon = PlaceInRow(Object.AddEmptyPicture(44), x: 10, width: 44, height: 44);
    }

    /// <summary>Builds the player's portrait and name, and the arrow that shows whether the player will be promoted or demoted.</summary>
    void BuildPlayer()
    {
        const float portraitSize = 46, playerWidth = 208, arrowSize = 26;
        var nameStyle = Theme.CardName with { FontSize = 17, Align = TextAlign.Left, Wraps = false };
        var player = Object.AddPlayerRow(portraitSize, playerWidth, nameStyle);
        playerLeagueUI.playerInfoUI = PlaceInRow(player, x: 62, playerWidth, height: portraitSize);
        playerLeagueUI.allocationIcon = PlaceInRow(Object.AddEmptyPicture(arrowSize), x: 274, width: arrowSize, height: arrowSize);
    }

    /// <summary>Builds the number of items with which the player takes part, and their score.</summary>
    void BuildItemCountAndScore()
    {
        var itemCount = Object.AddEmptyText(Theme.Label with { Wraps = false });
        playerLeagueUI.amountItemsText = PlaceInRow(itemCount, x: 306, width: 54, height: 24);

        // the score is at the right of its icon
        const float iconX = 366, iconSize = 26, scoreX = iconX + iconSize + 4;
        PlaceInRow(Object.AddIcon("net_worth", iconSize), iconX, width: iconSize, height: iconSize);
        var score = Object.AddEmptyText(Theme.Number with { FontSize = 19, Align = TextAlign.Left });
        playerLeagueUI.networthText = PlaceInRow(score, scoreX, width: 84, height: 28);
    }

    /// <summary>Builds the rewards for the player's place, and the button that shows the player's items.</summary>
    void BuildRewardsAndButton()
    {
        rewardsGridView = Object.AddSmallRewardsGrid();
        rewardsGridView.PinAt(Anchor.Right, size: new(140, 28), offset: new(-66, 2));
        var itemsButton = Object.AddIconButton(ButtonStyle.Navigation, "eye", CheckPlayerItems, 44, "finds");
        itemsButton.PinAt(Anchor.Right, size: new(44), offset: new(-9, 2));
    }

    /// <summary>Places a part of the row at a distance from the left side.</summary>
    static T PlaceInRow<T>(T part, float x, float width, float height) where T : Component =>
        part.PinAt(Anchor.Left, size: new(width, height), offset: new(x, 2));

    /// <summary>Shows one player's entry in the ranking.</summary>
    public override void UpdateContent(PlayerLeagueRankingData itemData)
    {
        playerLeagueRankingData = itemData;

        // the colour shows whether the player will be promoted, stay, or be demoted
        rowBackground.Style = backgrounds[itemData.nextAllocation];
        ownRowFrame.SetActive(RuntimeLeagueData.IsThisPlayer(itemData));

        var division = GameData.League.playerLeague?.GetCurrentDivision();
        var rewardsForPlace = division?.GetRewardPerPosition(itemData.position);
        rewardsGridView.FillRewards(rewardsForPlace?.ToArray() ?? []);
        playerLeagueUI.Fill(itemData, GameData.League.settingsLeagueData);

        // the first places have a medal instead of a number
        positionIcon.Picture = GetMedal(itemData.position);
        var hasMedal = positionIcon.Picture is not null;
        positionIcon.Object.SetActive(hasMedal);
        positionText.SetActive(!hasMedal);
    }

    /// <summary>Returns the picture of the medal for a place in the ranking. Returns null if there is no medal for this place.</summary>
    public static Picture? GetMedal(int position)
    {
        var medal = medals.ElementAtOrDefault(position - 1);
        return medal is null ? null : Icons.Get(medal);
    }

    void CheckPlayerItems()
    {
        if (playerLeagueRankingData is not null)
            Context?.CallbackCheckItems?.Invoke(playerLeagueRankingData);
    }
}
