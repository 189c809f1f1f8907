using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The part of the league page with the ranking of the player's group. The player's items are visible on the plinths beside it.</summary>
public sealed class RankingMenuView : Component
{
    const float PanelWidth = 722, ButtonRowHeight = 62;

    readonly Listeners listeners = new();
    LeagueRankingScrollView leagueRankingScrollView = null!;
    SceneObject notification = null!;
    LeagueMenuController menu = null!;
    SceneObject panel = null!;

    /// <summary>The size of the page for which the panel was arranged.</summary>
    Vector2 fittedPageSize;

    bool IsWindowTall => Rect.Height > Rect.Width;

    public static RankingMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("table").FillParent();
        return root.Add<RankingMenuView>(view =>
        {
            view.menu = menu;

            view.panel = root.AddChild("panel");
            view.panel.AddBackground(Theme.Panel);
            view.FitPanelToWindow();
            view.BuildPlayerList(view.panel);
            view.BuildButtons(view.panel);
        });
    }

    /// <summary>Places the panel so that the plinths with the player's items stay visible: at the right or, in a tall window, at the bottom.</summary>
    void FitPanelToWindow()
    {
        fittedPageSize = Rect.Size;
        if (IsWindowTall)
            PlacePanelAtBottom();
        else
            PlacePanelAtRightSide();
    }

    /// <summary>Places the panel below the plinths, and enlarges it, because the whole interface is small in a tall window.</summary>
    void PlacePanelAtBottom()
    {
        const float heightFraction = 0.38f, maxEnlargement = 1.5f;
        var enlargement = MathF.Min(maxEnlargement, (Rect.Width - 2 * Theme.SpacingL) / PanelWidth);
        panel.LocalScale = new(enlargement);
        panel.Rect!.PlaceAtAnchor(Anchor.Bottom, new(PanelWidth, Rect.Height * heightFraction / enlargement), new(0, Theme.SpacingM));
    }

    /// <summary>Places the panel at the right edge of the page. Its height is that of the page below the header.</summary>
    void PlacePanelAtRightSide()
    {
        const float distanceFromRight = Theme.SpacingL, distanceFromBottom = Theme.SpacingM;
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + Theme.SpacingXS;

        panel.LocalScale = Vector3.One;
        panel.Rect!.AnchorMin = Anchor.BottomRight;
        panel.Rect.AnchorMax = Anchor.TopRight;
        panel.Rect.Pivot = Anchor.Right;
        panel.Rect.OffsetMin = new(-distanceFromRight - PanelWidth, distanceFromBottom);
        panel.Rect.OffsetMax = new(-distanceFromRight, -distanceFromTop);
    }

    /// <summary>Adds the ranking. A button in each row shows the items of this player.</summary>
    void BuildPlayerList(SceneObject panel)
    {
        leagueRankingScrollView = panel.AddCellList<LeagueRankingScrollView>(height: 400, static list =>
        {
            list.cellSize = PlayerLeagueRankingItemView.RowHeight;
            list.spacing = 6;
        });
        leagueRankingScrollView.CallbackCheckItemsEvent += ShowPlayerItems;

        // the list fills the panel above the row of buttons
        leagueRankingScrollView.FillParent(Theme.SpacingM);
        leagueRankingScrollView.Object.Rect!.OffsetMin = new(Theme.SpacingM, ButtonRowHeight + Theme.SpacingL);
    }

    void BuildButtons(SceneObject panel)
    {
        var buttonRow = panel.AddRow(spacing: Theme.SpacingS, name: "buttons");
        buttonRow.PinAt(Anchor.Bottom, size: new(PanelWidth - 2 * Theme.SpacingM, ButtonRowHeight), offset: new(0, Theme.SpacingM));
        buttonRow.AddActionButton(ButtonStyle.Secondary, GetLeagueText("rules"), static () => Send(new TriggerOpenPopup(LeaguePageNames.RulesPopup)));
        var editButton = buttonRow.AddActionButton(ButtonStyle.Primary, GetLeagueText("edit_finds"), Edit).PressOnEnterKey();
        notification = editButton.Object.AddExclamationBadge();
    }

    protected override void OnEnabled() => listeners.Add<OnPlayerInfoIsChange>(_ => ShowPlayers()).Add<OnPlayerDataChanged>(_ => UpdateBadge());

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (Rect.Size != fittedPageSize)
            ArrangePage();
    }

    /// <summary>Arranges the panel and the camera for the current size of the game's window.</summary>
    void ArrangePage()
    {
        FitPanelToWindow();
        menu.hall.MoveCameraForRanking(isRankingAtRight: !IsWindowTall);
    }

    public void OnEnterPage()
    {
        menu.ShowOwnHall();
        ArrangePage();
        menu.hall.ShowItems(GameData.League.playerLeagueScore?.items ?? [], hasBonus: GameData.League.ItemHasBonus, isAnimated: false);

        // scrolls to the player's own row
        var players = ShowPlayers();
        var ownRowIndex = players.FindIndex(RuntimeLeagueData.IsThisPlayer);
        leagueRankingScrollView.DoJumpTo(ownRowIndex);

        menu.FillHeaderForMember();
        UpdateBadge();
    }

    /// <summary>Shows the badge on the button for changing the items only while the player owns better ones.</summary>
    void UpdateBadge() => notification.SetActive(GameData.League.HasBetterItemsToLeague());

    /// <summary>Shows the ranking, and returns its entries. Uses the player's current name and portrait, which may be newer than the loaded ranking.</summary>
    List<PlayerLeagueRankingData> ShowPlayers()
    {
        var scores = GameData.League.playerLeague?.scores ?? [];
        var ownScore = scores.Find(RuntimeLeagueData.IsThisPlayer);
        ownScore?.playerInfo = GameData.Get<RuntimePlayerInfoScriptable>().Data;
        leagueRankingScrollView.UpdateData(scores);
        return scores;
    }

    public void OnExitPage() => menu.hall.MoveCameraForRanking(isRankingAtRight: false);

    static void ShowPlayerItems(PlayerLeagueRankingData entry)
    {
        GameData.League.selectedPlayerRanking = entry;
        Send(new TriggerOpenPopup(LeaguePageNames.PlayerItemsPopup));
    }

    public void Edit() => menu.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
}

/// <summary>The list with the ranking of the player's league group.</summary>
public sealed class LeagueRankingScrollView : CustomFancyScrollRect<PlayerLeagueRankingData, ContextLeagueRanking>
{
    public float cellSize = 100;

    /// <summary>Raised when the player wants to see another player's items.</summary>
    public event Action<PlayerLeagueRankingData>? CallbackCheckItemsEvent;

    protected override PooledTemplate<ReusableCell<PlayerLeagueRankingData, ContextLeagueRanking>> CellPrefab => PlayerLeagueRankingItemView.CellTemplate;

    protected override float CellSize => cellSize;

    public void UpdateData(List<PlayerLeagueRankingData> scores)
    {
        Context.CallbackCheckItems = entry => CallbackCheckItemsEvent?.Invoke(entry);
        UpdateContents(scores);
    }

    public void DoJumpTo(int index) => JumpTo(Math.Max(0, index));
}

public sealed class ContextLeagueRanking : ScrollListSharedData
{
    public Action<PlayerLeagueRankingData>? CallbackCheckItems;
}
