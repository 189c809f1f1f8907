namespace Vantor.League;

/// <summary>A row in the ranking of the player's league group. Its colour shows whether that player will be promoted, stay, or be demoted.</summary>
public sealed class PlayerLeagueRankingItemView : FancyScrollRectCell<PlayerLeagueRankingData, ContextLeagueRanking>
{
    public const float RowHeight = 62;

    const float RowWidth = 690;

    static readonly Dictionary<PlayerLeagueAllocation, BoxStyle> backgrounds = new()
    {
        [PlayerLeagueAllocation.UP] = CreateBackground("E4F7E2", "8CD79A"),
        [PlayerLeagueAllocation.STAY] = CreateBackground("FFFFFF", "DCCDAE"),
        [PlayerLeagueAllocation.DOWN] = CreateBackground("FBE3DE", "EBA79B"),
        [PlayerLeagueAllocation.NONE] = CreateBackground("FFFFFF", "DCCDAE"),
    };

    static BoxStyle CreateBackground(string fill, string edge) =>
        Theme.Card with
        {
            FillColour = Colour.FromHex(fill),
            GradientBottomColour = null,
            EdgeColour = Colour.FromHex(edge),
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

    public static PlayerLeagueRankingItemView AddRow(SceneObject parent)
    {
        var row = parent.AddChild("line");
        row.Rect!.SizeDelta = new(RowWidth, RowHeight);
        row.Add<CachedUiLayer>();
        var background = row.Add<BoxGraphic>(static shape => shape.Style = backgrounds[PlayerLeagueAllocation.STAY]);
        var ownFrame = row.AddChild("you").FillParent(-2);
        ownFrame.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 3.5f });
        var position = row.AddEmptyText(Theme.Number);
        position.PinAt(Anchor.Left, size: new(48, 34), offset: new(8, 2));
        position.Style = Theme.Number with { Align = TextAlign.Centre };
        var medal = row.AddEmptyPicture(44);
        medal.PinAt(Anchor.Left, size: new(44), offset: new(10, 2));
        var person = row.AddPlayerRow(46, 208, Theme.CardName with { FontSize = 17, Align = TextAlign.Left, Wraps = false });
        person.PinAt(Anchor.Left, size: new(208, 46), offset: new(62, 2));
        var allocation = row.AddEmptyPicture(26);
        allocation.PinAt(Anchor.Left, size: new(26), offset: new(274, 2));
        var amount = row.AddEmptyText(Theme.Label with { Wraps = false });
        amount.PinAt(Anchor.Left, size: new(54, 24), offset: new(306, 2));
        row.AddIcon("net_worth", 26).PinAt(Anchor.Left, size: new(26), offset: new(366, 2));
        var score = row.AddEmptyText(Theme.Number with { FontSize = 19, Align = TextAlign.Left });
        score.PinAt(Anchor.Left, size: new(84, 28), offset: new(396, 2));
        var rewards = row.AddSmallRewardsGrid();
        rewards.PinAt(Anchor.Right, size: new(140, 28), offset: new(-66, 2));
        PlayerLeagueRankingItemView view = null!;
        row.AddIconButton(ButtonStyle.Navigation, "eye", () => view.CheckPlayerItems(), 44, "finds").PinAt(Anchor.Right, size: new(44), offset: new(-9, 2));
        return view = row.Add<PlayerLeagueRankingItemView>(created =>
        {
            created.rowBackground = background;
            created.ownRowFrame = ownFrame;
            created.positionText = position.Object;
            created.positionIcon = medal;
            created.rewardsGridView = rewards;
            created.playerLeagueUI = row.Add<UIPlayerLeague>(playerLeague =>
            {
                playerLeague.playerInfoUI = person;
                playerLeague.positionText = position;
                playerLeague.networthText = score;
                playerLeague.amountItemsText = amount;
                playerLeague.allocationIcon = allocation;
            });
        });
    }

    public override void UpdateContent(PlayerLeagueRankingData itemData)
    {
        playerLeagueRankingData = itemData;
        var league = GameData.League;
        rowBackground.Style = backgrounds[itemData.nextAllocation];
        ownRowFrame.SetActive(RuntimeLeagueData.IsThisPlayer(itemData));
        rewardsGridView.FillRewards(league.playerLeague?.GetCurrentDivision()?.GetRewardPerPosition(itemData.position).ToArray() ?? []);
        playerLeagueUI.Fill(itemData, league.settingsLeagueData);
        var hasMedal = itemData.position <= medals.Length;
        positionIcon.Object.SetActive(hasMedal);
        positionText.SetActive(!hasMedal);
        if (hasMedal)
            positionIcon.Picture = Icons.Get(medals[itemData.position - 1]);
    }

    void CheckPlayerItems()
    {
        if (playerLeagueRankingData is { } entry)
            Context?.CallbackCheckItems?.Invoke(entry);
    }
}
