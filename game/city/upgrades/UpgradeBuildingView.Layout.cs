using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class UpgradeBuildingView
{
    const float PanelWidth = 500, PanelShift = 215;

    /// <summary>Width of the panel's content.</summary>
    internal static readonly float ContentWidth = PanelFactory.GetContentWidth(PanelWidth);

    SceneObject panel = null!, balances = null!;
    Text titleText = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("upgrade").FillParent();
        var view = root.Add<UpgradeBuildingView>();

        // the view must exist before its parts, because they refer to it
        view.BuildPage(root);
        return view.page;
    }

    void BuildPage(SceneObject parent)
    {
        var sideView = parent.AddChild("beside").FillParent();
        BuildingMenuPartFactory.AddInvisibleCloseButton(sideView, Close);
        sideViewTransition = sideView.AddFadeTransition();
        var background = parent.AddChild("veil").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        OutsideTapCloser.AddTo(background, Close);
        lightBoxTransition = background.AddFadeTransition();

        var window = parent.AddChild("window").FillParent();
        panel = window.AddPanel("", body =>
        {
            minorUpgradeView = body.AddColumn().Add<MinorUpgradeBuildingView>(minor => minor.BuildContent(this));
            majorUpgradeView = body.AddColumn().Add<MajorUpgradeBuildingView>(major => major.BuildContent(this));
        }, PanelWidth, close: Close);

        // the player may close the page even while a tutorial points at the next step
        window.GetAllInBranch<Button>(withInactive: true).Find(static button => button.Object.Name == "close")!.Object.Add<TagIgnoreDisableComponent>();
        titleText = GetPanelTitleLabel(window);
        balances = AddBalances(window);
        var transition = parent.AddWindowTransition(window, panel).AddWindowSounds();
        page = parent.Add<UIPage>(one =>
        {
            one.showOn = [POPUP_UPGRADE_PAGE_KEYs];
            one.transitions = [transition];
            one.onEnterPage.Add(FillMenu);
            one.onExitPage.Add(OnExitPage);
        });
        majorUpgradeView.buildPage = page;
    }

    /// <summary>
    /// Builds the player's balances. They are shown only if the page was opened in the city, because inside buildings another bar shows them.
    /// </summary>
    static SceneObject AddBalances(SceneObject window)
    {
        var row = window.AddRow(static row =>
        {
            row.AddBalance(CurrencyType.SC, "sc", 184);
            row.AddBalance(CurrencyType.HC, "hc", 148);
        }, Theme.SpacingL, name: "balances").CentreChildrenVertically();
        row.Rect!.PlaceAtAnchor(Vector2.One, new(184 + 148 + Theme.SpacingL, 64), new(-Theme.SpacingM, -Theme.SpacingS));
        return row;
    }

    /// <summary>
    /// Places the panel at the left if the building is visible beside it, and otherwise near the middle of the screen, where it doesn't cover the balances.
    /// </summary>
    void PlacePanel() =>
        panel.Rect!.PlaceAtAnchor(new(useSideView ? 0 : 0.5f, 0.5f), panel.Rect.SizeDelta, new(useSideView ? Theme.SpacingXL : -PanelShift, 0));
}
