using static Vantor.CityPanels;

namespace Vantor;

public partial class UpgradeCompletedBuildingView
{
    const float Width = 520;

    public Text titleUpgrade = null!, currentLevel = null!;
    public BenefitBuildingView[] benefitViews = [];
    public Image currentLevelIcon = null!;
    public SceneObject enterBuildingBt = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("upgrade completed").Filling();
        var view = home.Add<UpgradeCompletedBuildingView>();
        var page = home.PlainDialog("", view.Content, Width, view.CloseAndReturnCity).Page(CityPages.UpgradeCompleted);
        view.titleUpgrade = TitleOf(home);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    void Content(SceneObject panel)
    {
        currentLevelIcon = panel.Emblem(null, 190, 1.08f);
        currentLevel = panel.Text("", Theme.Heading with { Align = TextAlign.Centre });
        benefitViews = panel.BenefitRows(Panels.RoomOf(Width));
        panel.Row(row =>
        {
            row.ActionButton(Style.Quiet, CityText("trash_back"), CloseAndReturnCity);
            enterBuildingBt = row.ActionButton(Style.Go, CityText("enter"), CloseAndEnterBuilding).OnEnter().Object;
        });
    }
}
