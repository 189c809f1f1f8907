namespace Vantor.UI;

/// <summary>The page on which the player chooses skins for a building.
/// The camera shows the area of the selected tab, and a tapped skin appears there.</summary>
public class BuildingSkinsMenuView : Component
{
    public SkinsMenu skinsMenu = null!;
    public BaseTransition skinMenuTransition = null!;

    /// <summary>Where the camera shows the building. There is room for the painters at its left.</summary>
    public Vector2 menuCameraOffset = BuildingMenuPartFactory.BuildingPositionBesidePanel + new Vector2(0.05f, 0);
    public float cameraTime = 0.5f;

    /// <summary>The seconds in which a sheet sinks over the building before its skin changes, and those in which it is lifted off.</summary>
    const float CoverSeconds = 0.8f, UncoverSeconds = 0.7f;

    readonly Listeners listeners = new();
    CustomizationModelComponent? customizationModelComponent;
    BuildingView? selectedBuilding;
    BuildingPainters? painters;
    Text title = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("skins of a building").FillParent();
        var view = root.Add<BuildingSkinsMenuView>();
        view.skinsMenu = root.Add<SkinsMenu>();

        // also needed after the page has closed, because the server may refuse the new skin later
        view.skinsMenu.OnPreview.Add(view.OnPreview);

        view.skinMenuTransition = root.AddSidePanelWithTransition(view.skinsMenu.BuildColumn, onClose: view.Close, growsDownwards: true);

        // the side panel has an empty title until Fill chooses one for the building
        view.title = CityPanelFactory.GetPanelTitleLabel(root);

        return root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.BuildingSkins];
            page.onEnterPage.Add(() => view.Fill().Forget());
            page.onExitPage.Add(view.Close);
        });
    }

    /// <summary>Shows the skins for the selected building, and sends painters there.</summary>
    public async Task Fill()
    {
        selectedBuilding = GameData.City.SelectedBuilding;
        var model = FindCustomizableModel(selectedBuilding);
        var skinType = GetSkinType(selectedBuilding);
        if (selectedBuilding is null || model is null || skinType is null)
        {
            Log.Warning($"Cannot open popup skin for this building: {selectedBuilding?.GetSettingBuildingId()}");
            ReturnToCity();
            return;
        }

        customizationModelComponent = model;
        title.Content = DecorationTexts.GetText(skinType == SkinType.GALLERY ? "restyle_gallery" : "restyle_house");
        StartListening();

        // when the menu closes, the player sees the building in the middle of the city
        HelperCore.GoToTarget(selectedBuilding.Object);
        painters = BuildingPainters.SendToBuilding(selectedBuilding);
        skinMenuTransition.Show();
        var buildingId = selectedBuilding.GetPlayerBuildingId() ?? "";
        await skinsMenu.Initialize(skinType.Value, checkTutorial: true, extraPlacementInfo: buildingId);
    }

    /// <summary>Returns the part of a building's model that can change its skins. Returns null if there is none.</summary>
    static CustomizationModelComponent? FindCustomizableModel(BuildingView? building) =>
        building?.modelComponent.NullIfDestroyed()?.customizationModelComponent;

    /// <summary>Returns the type of the skins for a building, which has the same name as the building's type. Returns null if there are none.</summary>
    static SkinType? GetSkinType(BuildingView? building)
    {
        var hasSkins = Enum.TryParse<SkinType>(building?.GetBuildingType().ToString(), out var skinType);
        return hasSkins ? skinType : null;
    }

    void StartListening()
    {
        skinsMenu.OnTabChanged.Add(OnChangeTab);
        skinsMenu.OnClose.Add(Close);
        listeners.Add<OnSkinBought>(_ => CelebratePurchase());
    }

    /// <summary>Lets the painters cheer, and the earned net worth fly from the building to the balance.</summary>
    void CelebratePurchase()
    {
        painters.NullIfDestroyed()?.PlayCheerAnimation();
        if (selectedBuilding.NullIfDestroyed() is { } building)
            Send(new TriggerRewardStartPosition(building.Object.Position + new Vector3(0, 3, 0)));
    }

    void StopListening()
    {
        skinsMenu.OnTabChanged.Remove(OnChangeTab);
        skinsMenu.OnClose.Remove(Close);
        listeners.RemoveAll();
    }

    /// <summary>Moves the camera to the part of the building whose tab the player has selected.</summary>
    void OnChangeTab((SkinType Type, SkinSubType Area) tab)
    {
        var area = customizationModelComponent.NullIfDestroyed()?.GetCustomizableArea(tab.Area);
        if (area is not null)
            HelperCore.ShowSecondaryCamera(area.areaCamera, menuCameraOffset, secondsUntilArrival: cameraTime);
    }

    /// <summary>Shows a skin on the building. The world runs the routine, so that the skin still changes if the menu closes meanwhile.</summary>
    void OnPreview((SkinType Type, SkinSubType Area, string? SkinId) skin) => World.Routines.Start(ChangeSkinUnderSheet(skin));

    /// <summary>Covers a part of the building with a sheet, changes its skin, and removes the sheet.</summary>
    IEnumerator ChangeSkinUnderSheet((SkinType Type, SkinSubType Area, string? SkinId) skin)
    {
        var model = customizationModelComponent.NullIfDestroyed();
        var area = model?.GetCustomizableArea(skin.Area);
        if (model is null || area is null)
        {
            ChangeSkin(skin, onChanged: static () => { });
            yield break;
        }

        // the sheet must cover both the old skin and the new one, whose model is still being loaded
        var boundsTask = model.GetBoundsOfChange(area, skin.SkinId);
        yield return boundsTask;
        if (area.skinParent.IsDestroyed)
            yield break;

        var sheet = CoveringCloth.AddToBuilding(area.skinParent, coveredPart: boundsTask.Result);
        painters.NullIfDestroyed()?.ArePainting = true;
        yield return sheet.Cover(CoverSeconds);

        var isChanged = false;
        ChangeSkin(skin, onChanged: () => isChanged = true);
        yield return new WaitUntil(() => isChanged);
        yield return WaitForPainters();
        painters.NullIfDestroyed()?.ArePainting = false;
        if (sheet.IsDestroyed)
            yield break;

        HelperCore.TriggerAudio("painters_brush");
        painters.NullIfDestroyed()?.Cheer();
        yield return sheet.Uncover(UncoverSeconds);
        sheet.NullIfDestroyed()?.Object.Destroy();
    }

    /// <summary>If the painters are still on their way from the van, waits until they have painted for a moment.</summary>
    IEnumerator WaitForPainters()
    {
        const float paintSeconds = 0.4f;
        if (HavePaintersArrived)
            yield break;

        yield return new WaitUntil(() => HavePaintersArrived);
        yield return new WaitSeconds(paintSeconds);
    }

    /// <summary>False while the painters are on their way to the building. If the menu has closed, nobody has to wait for them.</summary>
    bool HavePaintersArrived => painters.NullIfDestroyed() is not { AreAtBuilding: false };

    /// <param name="onChanged">Always called, even if the skin can't be shown.</param>
    void ChangeSkin((SkinType Type, SkinSubType Area, string? SkinId) skin, Action onChanged) => skinsMenu.ChangeSkin(() =>
    {
        var model = customizationModelComponent.NullIfDestroyed();
        if (model is not null)
            model.EditCustomizableArea(skin.Area, skin.SkinId, _ => EndChange());
        else
            EndChange();

        void EndChange()
        {
            skinsMenu.HideLoadingFade();
            onChanged();
        }
    });

    /// <summary>Closes the menu, lets the painters drive away, and returns to the city.</summary>
    public void Close()
    {
        var isOpen = skinMenuTransition.hasEntered;
        if (!isOpen)
            return;

        StopListening();
        skinMenuTransition.Hide();
        skinsMenu.Close();

        painters.NullIfDestroyed()?.DriveAway();
        painters = null;
        ReturnToCity();
    }

    static void ReturnToCity()
    {
        HelperCore.ReturnToMainCamera();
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
