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

    public static RankingMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("table").FillParent();
        return root.Add<RankingMenuView>(view =>
        {
            view.menu = menu;

            // the panel covers only the right side, because the plinths with the player's items are at the left
            var panel = AddPanelAtRightSide(root);
            view.BuildPlayerList(panel);
            view.BuildButtons(panel);
        });
    }

    /// <summary>Adds a panel at the right edge of the page. Its height is that of the page below the header.</summary>
    static SceneObject AddPanelAtRightSide(SceneObject root)
    {
        const float distanceFromRight = Theme.SpacingL, distanceFromBottom = Theme.SpacingM;
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + Theme.SpacingXS;

        var panel = root.AddChild("panel");
        panel.Rect!.AnchorMin = Anchor.BottomRight;
        panel.Rect.AnchorMax = Anchor.TopRight;
        panel.Rect.Pivot = Anchor.Right;
        panel.Rect.OffsetMin = new(-distanceFromRight - PanelWidth, distanceFromBottom);
        panel.Rect.OffsetMax = new(-distanceFromRight, -distanceFromTop);
        panel.AddBackground(Theme.Panel);
        return panel;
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

    public void OnEnterPage()
    {
        menu.ShowOwnHall();
        menu.hall.MoveCameraForRanking(isRankingShown: true);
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

    public void OnExitPage() => menu.hall.MoveCameraForRanking(isRankingShown: false);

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
