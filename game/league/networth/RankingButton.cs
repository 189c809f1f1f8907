namespace Vantor.NetworthViews;

/// <summary>The cup icon below the net worth in the top bar.
/// It opens the net worth ranking or, while there are mystery boxes to collect, the page with these boxes.</summary>
public sealed class RankingButton : Component
{
    readonly Listeners listeners = new();
    GroupTransition cupTransition = null!;

    /// <param name="boxBadge">The badge on the panel. It is visible while there are mystery boxes to collect.</param>
    public static void AddToNetworthPanel(SceneObject networthPanel, NetworthBoxesNotificationTrigger boxBadge)
    {
        const float size = 46;
        var parent = networthPanel.AddChild("ranking").PinAt(Anchor.BottomRight, size: new(size), offset: new(14, -22));
        var cup = parent.AddIconButton(ButtonStyle.Dark, icon: "league", onClick: OpenRankingOrBoxes, size, name: "richest");
        cup.PinAt(Anchor.Centre, size: new(size));
        parent.Add<RankingButton>(button =>
        {
            button.cupTransition = cup.Object.AddScaleTransition();
            button.cupTransition.SetState(IsCupAvailable(GameData.Pages.currentPage));
        });

        void OpenRankingOrBoxes()
        {
            // the boxes are on the tab with the milestones
            NetworthMenu.OpenPage(boxBadge.isActive ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.RANKING);
        }
    }

    protected override void OnCreated() => listeners
        .Add<OnPlayerDataChanged>(_ => ShowOrHideCup(GameData.Pages.currentPage))
        .Add<TriggerChangePage>(change => ShowOrHideCup(change.pageState));

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ShowOrHideCup(string page)
    {
        var isAvailable = IsCupAvailable(page);
        if (isAvailable != cupTransition.hasEntered)
            cupTransition.DoTween(isAvailable);
    }

    /// <summary>Returns whether the player can open the ranking. On the season page, the cup would cover the residents of the house.</summary>
    static bool IsCupAvailable(string page)
    {
        var requirements = GameData.Get<SettingsRankingScriptable>().Data.rankingRequirements;
        return page != CurrentSeason.SeasonPageName && GameData.PlayerStatus.CheckRequirements(requirements);
    }
}
