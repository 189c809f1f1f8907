using static Vantor.CityPanels;

namespace Vantor;

public partial class UpgradeBuildingView
{
    const float Width = 500, BesideBalances = 215;

    /// <summary>Width of the panel's content.</summary>
    internal static readonly float Room = PanelFactory.GetContentWidth(Width);

    SceneObject panel = null!, balances = null!;
    Text titleText = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("upgrade").FillParent();
        var view = root.Add<UpgradeBuildingView>();
        // the view must exist before its parts, because they refer to it
        view.BuildIn(root);
        return view.page;
    }

    void BuildIn(SceneObject parent)
    {
        var sideView = parent.Child("beside").FillParent();
        BuildingMenuParts.CloseOnCityTap(sideView, Close);
        sideViewTransition = sideView.AddFadeTransition();
        var background = parent.Child("veil").FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        OutsideTapCloser.AddTo(background, Close);
        lightBoxTransition = background.AddFadeTransition();

        var window = parent.Child("window").FillParent();
        panel = window.Panel("", body =>
        {
            minorUpgradeView = body.Column().Add<MinorUpgradeBuildingView>(minor => minor.Build(this));
            majorUpgradeView = body.Column().Add<MajorUpgradeBuildingView>(major => major.Build(this));
        }, Width, close: Close);
        // the player may close the page even while a tutorial points at the next step
        window.GetAllInBranch<Button>(withInactive: true).Find(static button => button.Object.Name == "close")!.Object.Add<TagIgnoreDisableComponent>();
        titleText = FindTitle(window);
        balances = Balances(window);
        var transition = parent.AddWindowTransition(window, panel).AddSounds();
        page = parent.Add<UIPage>(one =>
        {
            one.showOn = [POPUP_UPGRADE_PAGE_KEYs];
            one.transitions = [transition];
            one.onEnterPage.Add(FillMenu);
            one.onExitPage.Add(OnExitPage);
        });
        majorUpgradeView.buildPage = page;
    }

    /// <summary>Builds the player's balances. They are shown only beside a building in the city, because rooms have their own bar.</summary>
    static SceneObject Balances(SceneObject window)
    {
        var row = window.Row(static row =>
        {
            row.Balance(CurrencyType.SC, "sc", 184);
            row.Balance(CurrencyType.HC, "hc", 148);
        }, Theme.SpacingL, name: "balances").CentreChildren();
        row.Rect!.PlaceAt(Vector2.One, new(184 + 148 + Theme.SpacingL, 64), new(-Theme.SpacingM, -Theme.SpacingS));
        return row;
    }

    /// <summary>Places the panel at the left if the building is visible beside it. Otherwise it stays near the middle, without covering the balances.</summary>
    void PlacePanel() => panel.Rect!.PlaceAt(new(useSideView ? 0 : 0.5f, 0.5f), panel.Rect.SizeDelta, new(useSideView ? Theme.SpacingXL : -BesideBalances, 0));
}
