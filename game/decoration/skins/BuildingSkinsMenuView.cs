namespace Vantor.UI;

/// <summary>The page on which the player chooses skins for a building.
/// The camera shows the area of the selected tab, and a tapped skin appears there.</summary>
public class BuildingSkinsMenuView : Component
{
    public SkinsMenu skinsMenu = null!;
    public BaseTransition skinMenuTransition = null!;
    public Vector2 menuCameraOffset = BuildingMenuPartFactory.BuildingPositionBesidePanel;
    public float cameraTime = 0.5f;

    readonly Listeners listeners = new();
    CustomizationModelComponent? customizationModelComponent;
    CustomizableArea? selectedCustomizableArea;
    BuildingView? selectedBuilding;
    BuildingPainters? painters;
    Text title = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("skins of a building").FillParent();
        var view = root.Add<BuildingSkinsMenuView>();
        view.skinsMenu = root.Add<SkinsMenu>();

        // keeps listening after the page was closed: if the server refuses a skin later, the building must show the previous one again
        view.skinsMenu.OnPreview.Add(view.OnPreview);
        view.skinMenuTransition = root.AddSidePanelWithTransition(view.skinsMenu.BuildColumn, view.Close, growsDownwards: true);
        view.title = root.Find("title")!.Get<Text>()!;
        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuildingSkins];
            page.onEnterPage.Add(() => view.Fill().Forget());
            page.onExitPage.Add(view.Close);
        });
    }

    public async Task Fill()
    {
        selectedBuilding = GameData.City.SelectedBuilding;
        if (selectedBuilding?.modelComponent.NullIfDestroyed()?.customizationModelComponent is not { } model
            || !Enum.TryParse<SkinType>(selectedBuilding.GetBuildingType().ToString(), out var type))
        {
            Log.Warning($"Cannot open popup skin for this building: {selectedBuilding?.GetSettingBuildingId()}");
            ReturnToCity();
            return;
        }

        customizationModelComponent = model;
        title.Content = DecorationTexts.GetText(type == SkinType.GALLERY ? "restyle_gallery" : "restyle_house");
        skinsMenu.OnTabChanged.Add(OnChangeTab);
        skinsMenu.OnClose.Add(Close);
        listeners.Add<OnSkinBought>(_ => painters.NullIfDestroyed()?.PlayCheerAnimation());
        painters = BuildingPainters.SendToBuilding(selectedBuilding);
        skinMenuTransition.DoTween(true);
        await skinsMenu.Initialize(type, checkTutorial: true, selectedBuilding.GetPlayerBuildingId() ?? "");
    }

    void OnChangeTab((SkinType Type, SkinSubType Area) tab)
    {
        selectedCustomizableArea = customizationModelComponent.NullIfDestroyed()?.GetCustomizableArea(tab.Area);
        if (selectedCustomizableArea is { } area)
            HelperCore.ShowSecondaryCamera(area.areaCamera, menuCameraOffset, secondsUntilArrival: cameraTime);
    }

    void OnPreview((SkinType Type, SkinSubType Area, string? SkinId) skin) => skinsMenu.ShowLoadingFade(() =>
    {
        if (customizationModelComponent.NullIfDestroyed() is { } model)
            model.EditCustomizableArea(skin.Area, skin.SkinId, EndLoadSkin);
        else
            skinsMenu.HideLoadingFade();
    });

    /// <summary>Plays the effects for the part of the building that has just changed.</summary>
    void EndLoadSkin(CustomizableArea? area)
    {
        skinsMenu.HideLoadingFade();
        if (area is null || area.skinParent.IsDestroyed)
            return;

        HelperCore.TriggerAudio("painters_brush");
        var shownModel = area.customizedSkin.NullIfDestroyed() ?? area.defaultSkin;
        var bounds = shownModel.Model.Bounds;
        new SceneObject("dust", area.skinParent) { LocalPosition = bounds.Centre with { Y = 0.3f } }.Add<ParticleEffect>(effect =>
            effect.Style = ParticleStyle.Dust with { ParticlesAtStart = 16, StartArea = new(bounds.Size.X, 0, bounds.Size.Z), OutwardSpeed = 1.6f }).Stop();
        if (shownModel.Object == area.skinParent)
            return;

        shownModel.World.Tweens.Kill(shownModel.Object);
        shownModel.Object.LocalScale = new(1, 0.72f, 1);
        shownModel.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
    }

    public void Close()
    {
        if (!skinMenuTransition.hasEntered)
            return;

        skinsMenu.OnClose.Remove(Close);
        skinMenuTransition.DoTween(false);
        skinsMenu.Close();
        skinsMenu.OnTabChanged.Remove(OnChangeTab);
        listeners.RemoveAll();
        painters.NullIfDestroyed()?.DriveAway();
        painters = null;
        ReturnToCity();
    }

    static void ReturnToCity()
    {
        Send(new TriggerChangeSecondaryVirtualCamera(null, 0));
        GameData.City.DeselectBuilding();
        if (GameData.Pages.currentPage == CityPages.BuildingSkins)
            Send(new TriggerChangePage(CityPages.Main));
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // a change of language creates the page anew without closing it, and the new page sends its own painters
        painters.NullIfDestroyed()?.Object.Destroy();
    }
}
