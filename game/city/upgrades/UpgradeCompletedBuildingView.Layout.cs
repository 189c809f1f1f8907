using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class UpgradeCompletedBuildingView
{
    const float PopupWidth = 520, PictureHeight = 264;

    public Text titleUpgrade = null!, currentLevel = null!, returnButtonText = null!;
    public BenefitBuildingView[] benefitViews = [];
    public BuildingIconView currentLevelIcon = null!;
    public SceneObject enterBuildingBt = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("upgrade completed").FillParent();
        var view = root.Add<UpgradeCompletedBuildingView>();
        var dialog = root.AddDialogWithUntranslatedTitle(title: "", view.BuildContent, PopupWidth, close: view.CloseAndReturnCity);
        var page = dialog.ConvertToPage(CityPages.UpgradeCompleted);

        // FillMenu sets the title, because it contains the name of the building
        view.titleUpgrade = GetPanelTitleLabel(root);
        page.onEnterPage.Add(view.FillMenu);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        BuildPicture(panel.AddChild("stage").SetSize(height: PictureHeight));
        benefitViews = panel.AddBenefitRows(PanelFactory.GetContentWidth(PopupWidth), height: UpgradePageElementFactory.BenefitRowHeight);
        panel.AddRow(BuildButtons);
    }

    void BuildButtons(SceneObject row)
    {
        // FillButtons sets the text of this button, and hides the other one if the building can't be entered
        returnButtonText = row.AddActionButton(ButtonStyle.Secondary, GetCityText(ReturnToCityKey), CloseAndReturnCity).textButton!;
        enterBuildingBt = row.AddActionButton(ButtonStyle.Accent, GetCityText("enter"), CloseAndEnterBuilding).PressOnEnterKey().Object;
    }

    /// <summary>Builds the picture of the building in front of light rays, with a ribbon that shows the new level.</summary>
    void BuildPicture(SceneObject area)
    {
        var sky = area.AddChild("sky").FillParent();
        sky.AddBackground(Theme.SkyBackground);
        sky.Add<ClipMask>();
        sky.AddLightRays(Colour.White.WithAlpha(0.55f), diameter: PopupWidth * 1.5f);

        var picture = area.AddEmptyPicture(PictureHeight);
        picture.PinAt(Anchor.Centre, size: new(PictureHeight), offset: new(0, Theme.SpacingS));
        currentLevelIcon = picture.Object.Add<BuildingIconView>(view => view.iconImage = picture);

        // an orange ribbon with round ends
        const float ribbonHeight = 38;
        var ribbon = area.AddChild("ribbon").PinAt(Anchor.Bottom, size: new(150, ribbonHeight));
        ribbon.AddBackground(Theme.OrangeSign with { CornerRadius = ribbonHeight / 2 });
        currentLevel = ribbon.AddEmptyText(Theme.CreateTextOnColour(20, Theme.OrangeEdge) with { Wraps = false });
        currentLevel.FillParent(margin: 4);
    }
}
