using static Vantor.CityPanels;

namespace Vantor;

public partial class UpgradeCompletedBuildingView
{
    const float Width = 520, StageHeight = 264;

    public Text titleUpgrade = null!, currentLevel = null!, backText = null!;
    public BenefitBuildingView[] benefitViews = [];
    public BuildingIconView currentLevelIcon = null!;
    public SceneObject enterBuildingBt = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("upgrade completed").FillParent();
        var view = root.Add<UpgradeCompletedBuildingView>();
        var page = root.PlainDialog("", view.Content, Width, view.CloseAndReturnCity).AsPage(CityPages.UpgradeCompleted);
        view.titleUpgrade = FindTitle(root);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    void Content(SceneObject panel)
    {
        var pictureArea = panel.Child("stage").SetSize(height: StageHeight);
        var sky = pictureArea.Child("sky").FillParent();
        sky.AddBackground(Theme.SkyBackground);
        sky.Add<Mask>();
        sky.Rays(Colour.White.WithAlpha(0.55f), Width * 1.5f);
        var picture = pictureArea.Picture(null, StageHeight);
        picture.Object.PinAt(new(0.5f), new(StageHeight), new(0, Theme.SpacingS));
        currentLevelIcon = picture.Object.Add<BuildingIconView>(emblem => emblem.picture = picture);
        var ribbon = pictureArea.Child("ribbon").PinAt(new(0.5f, 0), new(150, 38));
        ribbon.AddBackground(Theme.StopReached with { Radius = 19 });
        currentLevel = ribbon.Text("", Theme.TextOnColour(20, Theme.OrangeEdge) with { Wraps = false });
        currentLevel.Object.FillParent(4);
        benefitViews = panel.BenefitRows(PanelFactory.GetContentWidth(Width), height: UpgradePartFactory.BenefitHeight);
        panel.Row(row =>
        {
            backText = row.ActionButton(ButtonStyle.Secondary, CityText("trash_back"), CloseAndReturnCity).textButton!;
            enterBuildingBt = row.ActionButton(ButtonStyle.Go, CityText("enter"), CloseAndEnterBuilding).PressOnEnter().Object;
        });
    }
}
