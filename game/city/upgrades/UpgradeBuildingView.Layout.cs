using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class UpgradeBuildingView
{
    const float PanelWidth = 500, PanelShift = 215;

    /// <summary>Width of the panel's content.</summary>
    internal static readonly float ContentWidth = PanelFactory.GetContentWidth(PanelWidth);

    SceneObject panel = null!, balances = null!;
    CanvasGroup netWorthGroup = null!;
    Text titleText = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("upgrade").FillParent();
        var view = root.Add<UpgradeBuildingView>();
        view.BuildPage(root);
        return view.page;
    }

    void BuildPage(SceneObject parent)
    {
        BuildBackgrounds(parent);
        var window = parent.AddChild("window").FillParent();
        panel = window.AddPanel(title: "", BuildContent, PanelWidth, close: Close);
        AllowClosingDuringTutorial(panel);

        // FillMenu sets the title to the name of the building
        titleText = GetPanelTitleLabel(window);
        balances = AddBalances(window);

        var transition = parent.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
        ((WindowTransition)transition).getGrowthDelaySeconds = () => IsBuildingVisible ? BuildingMenuPartFactory.GetPanelDelaySeconds() : 0;
        page = parent.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.UpgradePopup];
            page.transitions = [transition];
            page.onEnterPage.Add(FillMenu);
            page.onEnterPage.Add(FadeInNetWorth);
            page.onExitPage.Add(OnExitPage);
        });

        // the view ignores events while this page is closed
        majorUpgradeView.buildPage = page;
    }

    /// <summary>Keeps the panel's close button enabled while a tutorial disables the other buttons.</summary>
    static void AllowClosingDuringTutorial(SceneObject panel)
    {
        var closeButton = panel.GetAllInBranch<Button>(withInactive: true).Find(static button => button.Object.Name == "close")!;
        closeButton.Object.Add<TagIgnoreDisableComponent>();
    }

    /// <summary>
    /// Builds two backgrounds: an invisible one if the building is visible beside the panel, and a dark one for all other cases. A tap on them closes the page.
    /// </summary>
    void BuildBackgrounds(SceneObject parent)
    {
        var sideView = parent.AddChild("beside").FillParent();
        BuildingMenuPartFactory.AddInvisibleCloseButton(sideView, Close);
        sideViewTransition = sideView.AddFadeTransition();

        var darkBackground = parent.AddChild("veil").FillParent();
        darkBackground.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        OutsideTapCloser.AddTo(darkBackground, Close);
        lightBoxTransition = darkBackground.AddFadeTransition();
    }

    void BuildContent(SceneObject body)
    {
        minorUpgradeView = body.AddColumn().Add<MinorUpgradeBuildingView>(view => view.BuildContent(this));
        majorUpgradeView = body.AddColumn().Add<MajorUpgradeBuildingView>(view => view.BuildContent(this));
    }

    /// <summary>
    /// Adds the player's coins and gems at the same place as in the city's top bar, so that they seem to stay while that bar disappears. At their
    /// right is the net worth, to which the rewards for an upgrade fly. Inside buildings, they are hidden, because another bar shows them.
    /// </summary>
    SceneObject AddBalances(SceneObject window)
    {
        var balances = window.AddChild("balances").FillParent();
        var row = balances.AddRow(static row =>
        {
            row.AddBalance(CurrencyType.SC, "sc", TopHudBuilder.CoinsWidth);
            row.AddBalance(CurrencyType.HC, "hc", TopHudBuilder.GemsWidth);
        }, spacing: Theme.SpacingL).CentreChildrenVertically();

        const float RowWidth = TopHudBuilder.CoinsWidth + Theme.SpacingL + TopHudBuilder.GemsWidth, RowHeight = 64;
        var rowOffset = new Vector2(-TopHudBuilder.GemsRightMargin, -Theme.SpacingS);
        row.Rect!.PlaceAtAnchor(Anchor.TopRight, size: new(RowWidth, RowHeight), offset: rowOffset);

        var netWorthArea = balances.AddChild("net worth area");
        var netWorthSize = new Vector2(TopHudBuilder.NetWorthWidth, TopHudBuilder.ProfileHeight);
        const float NetWorthRightMargin = TopHudBuilder.GemsRightMargin - Theme.SpacingL - TopHudBuilder.NetWorthWidth;
        netWorthArea.Rect!.PlaceAtAnchor(Anchor.TopRight, netWorthSize, new(-NetWorthRightMargin, -Theme.SpacingS));
        netWorthArea.AddNetworth().Object.FillParent();

        // the net worth page can't be opened over this page
        netWorthGroup = netWorthArea.Add<CanvasGroup>(static group => group.IsInteractable = false);
        return balances;
    }

    /// <summary>Shows the net worth when the city's top bar, which has it at another place, is gone.</summary>
    void FadeInNetWorth()
    {
        const float topBarSeconds = 0.25f, fadeSeconds = 0.2f;
        World.Tweens.Kill(netWorthGroup);
        netWorthGroup.Alpha = 0;
        netWorthGroup.TweenAlpha(1, fadeSeconds, delay: topBarSeconds);
    }

    /// <summary>Hides the net worth before the city's top bar returns.</summary>
    void FadeOutNetWorth()
    {
        const float fadeSeconds = 0.1f;
        World.Tweens.Kill(netWorthGroup);
        netWorthGroup.TweenAlpha(0, fadeSeconds);
    }

    /// <summary>
    /// Places the panel at the left if the building is visible beside it, and otherwise near the middle of the screen, where it doesn't cover the balances. In a
    /// tall window, places it at the bottom.
    /// </summary>
    void PlacePanel()
    {
        if (IsWindowTall)
        {
            panel.Rect!.PlaceAtAnchor(Anchor.Bottom, panel.Rect.SizeDelta, new(0, Theme.SpacingXL));
            return;
        }

        var anchor = IsBesideBuilding ? Anchor.Left : Anchor.Centre;
        var offset = IsBesideBuilding ? Theme.SpacingXL : -PanelShift;
        panel.Rect!.PlaceAtAnchor(anchor, panel.Rect.SizeDelta, new(offset, 0));
    }
}
