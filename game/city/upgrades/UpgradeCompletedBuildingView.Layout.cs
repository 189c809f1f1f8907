using static Vantor.CityPanels;

namespace Vantor;

public partial class UpgradeCompletedBuildingView
{
    const float Width = 520, StageHeight = 264;

    public Text titleUpgrade = null!, currentLevel = null!, backText = null!;
    public BenefitBuildingView[] benefitViews = [];
    public BuildingEmblem currentLevelIcon = null!;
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
        var stage = panel.Child("stage").Sized(height: StageHeight);
        var sky = stage.Child("sky").Filling();
        sky.Painted(Theme.Morning);
        sky.Add<Mask>();
        sky.Rays(Colour.White.WithAlpha(0.55f), Width * 1.5f);
        var picture = stage.Picture(null, StageHeight);
        picture.Object.Pinned(new(0.5f), new(StageHeight), new(0, Theme.Space));
        currentLevelIcon = picture.Object.Add<BuildingEmblem>(emblem => emblem.picture = picture);
        var ribbon = stage.Child("ribbon").Pinned(new(0.5f, 0), new(150, 38));
        ribbon.Painted(Theme.StopReached with { Radius = 19 });
        currentLevel = ribbon.Text("", Theme.OnColour(20, Theme.OrangeEdge) with { Wraps = false });
        currentLevel.Object.Filling(4);
        benefitViews = panel.BenefitRows(Panels.RoomOf(Width), height: UpgradeParts.BenefitHeight);
        panel.Row(row =>
        {
            backText = row.ActionButton(Style.Quiet, CityText("trash_back"), CloseAndReturnCity).textButton!;
            enterBuildingBt = row.ActionButton(Style.Go, CityText("enter"), CloseAndEnterBuilding).OnEnter().Object;
        });
    }
}
