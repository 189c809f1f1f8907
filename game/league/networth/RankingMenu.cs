namespace Vantor.NetworthViews;

/// <summary>The tab with the net worth ranking: the first three players on a podium, the others in a list, and the player's own place.</summary>
public sealed class RankingMenu : Component
{
    const float PodiumWidth = 580;

    readonly Listeners listeners = new();
    readonly List<PlayerRankingItemView> top3ItemView = [];
    RankingScrollView rankingScrollView = null!;
    PlayerRankingItemView playerItemView = null!;
    bool hasFinishedRanking, clickedChangeName, clickedVisitCity;

    static RankingData Ranking => GameData.Get<RuntimeRankingScriptable>().Data;

    public static RankingMenu Build(SceneObject body)
    {
        var root = body.AddChild("ranking").FillParent();
        return root.Add<RankingMenu>(menu =>
        {
            menu.BuildPodium(root);
            menu.BuildPlayerList(root);
        });
    }

    /// <summary>Builds the list at the right of the podium. The player's own row stays visible below it.</summary>
    void BuildPlayerList(SceneObject root)
    {
        var rightSide = root.AddChild("players").FillParent();
        rightSide.Rect!.OffsetMin = new(PodiumWidth + Theme.SpacingS, 0);

        // the initial height is replaced at once, because the list fills the space above the player's own row
        const float initialHeight = 400, ownRowHeight = PlayerRankingItemView.RowHeight;
        rankingScrollView = rightSide.AddCellList<RankingScrollView>(initialHeight, static list => list.spacing = 6);
        rankingScrollView.FillParent();
        rankingScrollView.Object.Rect!.OffsetMin = new(0, ownRowHeight + Theme.SpacingM);
        rankingScrollView.OnVisit = VisitCity;

        var ownRow = PlayerRankingItemView.AddRow(rightSide);
        ownRow.PinAt(Anchor.BottomLeft, size: new(PlayerRankingItemView.RowWidth, ownRowHeight));
        ownRow.onChangeName = OpenEditNamePopup;
        playerItemView = ownRow;
    }

    /// <summary>Builds the podium with the first three players.</summary>
    void BuildPodium(SceneObject parent)
    {
        var stage = AddStageAtLeftSide(parent);

        // the players at places 1, 2 and 3 stand in the centre, at the left and at the right. Each stands a little lower than the one before
        (float X, float Height)[] places = [(0, 204), (-198, 176), (198, 156)];
        foreach (var (x, height) in places)
        {
            var playerArea = stage.AddChild("winner").PinAt(Anchor.Bottom, size: new(190, 330), offset: new(x, height));

            // all names are at the same height above the lower edge of the stage
            const float nameHeight = 8;
            var player = PlayerRankingItemView.AddPodiumPlayer(playerArea, nameOffset: new(0, nameHeight - height));
            player.onVisit = VisitCity;
            top3ItemView.Add(player);
        }
    }

    /// <summary>Adds a stage at the left edge of the page, with a picture of the podium. The stage is as high as the page.</summary>
    static SceneObject AddStageAtLeftSide(SceneObject parent)
    {
        var stage = parent.AddChild("podium");
        FillLeftSide(stage, PodiumWidth);
        stage.AddBackground(new BoxStyle { FillColour = Colour.FromHex("9FD8F5"), GradientBottomColour = Colour.FromHex("EFE0C2"), CornerRadius = 16 });

        // the picture is wider than the stage, and the mask cuts off both sides
        stage.Add<ClipMask>();
        var pictureSize = new Vector2(1000, 444);
        var podium = stage.AddPicture(Icons.GetModelPicture("ranking_podium-view"), pictureSize);
        podium.PinAt(Anchor.Bottom, pictureSize, offset: new(0, 76));
        return stage;
    }

    /// <summary>Places an object at the left edge of its parent, and makes it as high as the parent.</summary>
    static void FillLeftSide(SceneObject target, float width)
    {
        target.FillParent();
        target.Rect!.AnchorMax = Anchor.TopLeft;
        target.Rect.Pivot = Anchor.Left;
        target.Rect.OffsetMax = new(width, 0);
    }

    protected override void OnEnabled() => listeners.Add<TriggerOtherPlayerReport>(OpenOtherPlayerReport).Add<OnPlayerInfoIsChange>(_ => ShowPlayers());

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Shows the ranking, and scrolls to the player's own row.</summary>
    public void OnEnterPopup()
    {
        ShowPlayers();

        // the ranking contains only a limited number of players
        var place = Ranking.player.rankingPosition;
        var isInRanking = place <= Ranking.topPlayers.Count;
        if (!isInRanking)
            return;

        // the first three places aren't in the list, but on the podium
        const int firstPlaceInList = 4;
        rankingScrollView.DoJumpTo(Math.Max(0, place - firstPlaceInList));
    }

    /// <summary>Shows the ranking. Uses the player's current name and portrait, which may be newer than the loaded ranking.</summary>
    void ShowPlayers()
    {
        var info = GameData.Get<RuntimePlayerInfoScriptable>().Data;
        Ranking.player.username = info.username;
        Ranking.player.avatarIndex = info.avatarIndex;
        playerItemView.UpdateContent(Ranking.player);
        rankingScrollView.UpdateData(Ranking.topPlayers);

        // the podium has three places, but there may be fewer players
        for (var index = 0; index < top3ItemView.Count; index++)
        {
            var hasPlayer = index < Ranking.topPlayers.Count;
            top3ItemView[index].Object.SetActive(hasPlayer);
            if (hasPlayer)
                top3ItemView[index].UpdateContent(Ranking.topPlayers[index]);
        }
    }

    /// <summary>Sends an event that says what the player did on this page. Later calls do nothing.</summary>
    public void OnRankingFinished()
    {
        if (hasFinishedRanking)
            return;

        hasFinishedRanking = true;
        Send(new OnRankingFinished(clickedChangeName, clickedVisitCity));
    }

    void OpenEditNamePopup()
    {
        clickedChangeName = true;
        Send(new TriggerOpenPopup(PopupCustomizePlayer.PageName));
    }

    void VisitCity(string playerId)
    {
        Send(new TriggerSetupVisit(playerId, CityVisitOrigin.RANKING, ReportVisit));
        Send(new TriggerOpenPopup(CityPages.VisitPopup));
    }

    /// <summary>Called when the player leaves the ranking to visit a city.</summary>
    void ReportVisit()
    {
        clickedVisitCity = true;
        OnRankingFinished();
    }

    static void OpenOtherPlayerReport(TriggerOtherPlayerReport trigger) => ReportNetworthMenu.OpenPlayerReport(trigger.playerRankingData);
}

/// <summary>The list of the players from place 4 on.</summary>
public sealed class RankingScrollView : CustomFancyScrollRect<PlayerRankingData, ContextRanking>
{
    public Action<string>? OnVisit;

    protected override PooledTemplate<ReusableCell<PlayerRankingData, ContextRanking>> CellPrefab => PlayerRankingItemView.CellTemplate;

    protected override float CellSize => PlayerRankingItemView.RowHeight;

    public void UpdateData(List<PlayerRankingData> topPlayers)
    {
        Context.CallbackCellClickVisit = OnVisit;
        UpdateContents([.. topPlayers.Skip(3)]);
    }

    public void DoJumpTo(int itemIndex) => JumpTo(itemIndex);
}

public sealed class ContextRanking : ScrollListSharedData
{
    public Action<string>? CallbackCellClickVisit;
}
