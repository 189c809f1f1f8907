using static Vantor.CityPanelFactory;

namespace Vantor;

/// <summary>Shows the trash on the roads, one place after another, with the price for cleaning it up.</summary>
public class CityBuildingRoadMaintenceView : Component
{
    public RoadTrashMaintenanceSystem? roadTrashMaintenanceSystem;
    public UIPage page = null!;
    public CostButtonUI costButton = null!;
    public BaseTransition costTransition = null!, titleTransition = null!, returnToCity = null!;
    public SceneObject arrows = null!;

    /// <summary>Position on the screen at which the camera shows a piece of trash, from 0 to 1 in each direction.</summary>
    public Vector2 cameraOffset = new(0.5f);

    /// <summary>Seconds that the camera takes to get to the trash.</summary>
    public float timeCamera = 0.5f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("road trash").FillParent();

        // an invisible background blocks taps on the city, also while the player looks at a place that has just been cleaned
        var ground = root.AddChild("ground").FillParent();
        ground.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        var view = root.Add<CityBuildingRoadMaintenceView>(view => view.BuildParts(root, GetCityText("trash_title")));
        view.page = root.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.RoadTrash];
            page.transitions = [ground.AddFadeTransition()];
        });
        view.page.onEnterPage.Add(() => view.Fill().Forget());
        view.page.onExitPage.Add(view.HideAndDeselect);
        return view.page;
    }

    void BuildParts(SceneObject parent, LocalizedText title)
    {
        var (sign, _) = parent.AddTopLabel(title);
        // the title hangs lower than on other pages, because the reward for cleaning up is shown above it
        sign.Rect!.AnchoredPosition = new(0, -134);
        titleTransition = sign.AddScaleAndFadeTransition();

        arrows = parent.AddPreviousNextArrows(OnClickArrow);
        AddCleanButton(parent);
        AddReturnButton(parent);
    }

    /// <summary>Adds the button at the bottom of the screen that shows the price and cleans up the trash.</summary>
    void AddCleanButton(SceneObject parent)
    {
        costButton = parent.AddCostButton("", name: "clean");
        costButton.buttonUI.PressOnEnterKey().textButton!.Localize(GetCityText("trash_clean"));
        costButton.Rect.PlaceAtAnchor(Anchor.Bottom, new(320, Theme.ButtonHeight), new(0, Theme.SpacingXL));
        costTransition = costButton.Object.AddScaleAndFadeTransition();
    }

    /// <summary>Adds the button in the upper left corner that returns to the city. The back key presses it, too.</summary>
    void AddReturnButton(SceneObject parent)
    {
        var returnButton = parent.AddActionButton(ButtonStyle.Dark, "", CloseView, name: "return to city");
        returnButton.textButton!.Localize(GetCityText("trash_back"));
        returnButton.Rect.PlaceAtAnchor(Anchor.TopLeft, new(200, Theme.ButtonHeight), new(Theme.SpacingXL, -96));
        returnButton.Object.Add<BackButtonUI>(back => back.button = returnButton.button);
        returnToCity = returnButton.Object.AddScaleAndFadeTransition();
    }

    /// <summary>Shows the selected trash one frame after the page has opened.</summary>
    public async Task Fill()
    {
        HideAll();
        await HelperCore.WaitAtLeastOneFrame();
        roadTrashMaintenanceSystem = World.Scenes.FindAll<RoadTrashMaintenanceSystem>().Find(static system => system.IsForCurrentCity);
        if (!IsDestroyed && page.isPageEnabled)
            SetMaintenanceView();
    }

    /// <summary>Deselects the place with the trash when the page closes, so that the player can tap this place again.</summary>
    void HideAndDeselect()
    {
        HideAll();
        roadTrashMaintenanceSystem.NullIfDestroyed()?.ResetSelectedRoadMaintenance();
    }

    void HideAll()
    {
        ResetView();
        returnToCity.Hide();
    }

    void ResetView()
    {
        costTransition.Hide();
        titleTransition.Hide();
        arrows.SetActive(false);
    }

    /// <summary>Moves the camera to the selected trash, and then shows its price. Closes the page if no trash is selected.</summary>
    void SetMaintenanceView()
    {
        ResetView();
        returnToCity.Show();
        if (roadTrashMaintenanceSystem?.SelectedRoadMaintenance is { } spot)
            HelperCore.ShowSecondaryCamera(spot.roadMaintenanceCamera, cameraOffset, secondsUntilArrival: timeCamera, onArrived: ShowView);
        else
            CloseView();
    }

    /// <summary>Shows the price for cleaning up the selected trash, unless the page was closed while the camera was on its way.</summary>
    void ShowView()
    {
        var trash = roadTrashMaintenanceSystem?.SelectedRoadMaintenance?.roadMaintenance;
        if (!page.isPageEnabled || trash is null)
            return;

        var priceId = trash.costReward;
        var price = GameData.Get<SettingsCityMaintenanceScriptable>().Data.GetCostById(priceId);
        costButton.FillCheckCostsButton(DoRepair, textButton: null, price);
        costTransition.Show();
        titleTransition.Show();

        var hasOtherTrash = roadTrashMaintenanceSystem!.currentRoadMaintenances.Count > 1;
        arrows.SetActive(hasOtherTrash);
    }

    /// <param name="getBefore">True to show the previous place; false to show the next one.</param>
    public void OnClickArrow(bool getBefore) => ShowNextTrash(getBefore);

    void ShowNextTrash(bool getBefore)
    {
        roadTrashMaintenanceSystem!.SetSelectedNextRoadMaintenance(getBefore);
        SetMaintenanceView();
    }

    public void DoRepair()
    {
        HideAll();
        roadTrashMaintenanceSystem!.SetRepairRoadMaintenance(OnEndRepair);
    }

    /// <summary>Shows another place with trash after one has been cleaned. Closes the page if there is none.</summary>
    void OnEndRepair()
    {
        // the player may have closed the page in the meantime
        if (!page.isPageEnabled)
            return;

        var hasTrashLeft = roadTrashMaintenanceSystem!.currentRoadMaintenances.Count > 0;
        if (hasTrashLeft)
            ShowNextTrash(getBefore: false);
        else
            CloseView();
    }

    public void CloseView()
    {
        HideAll();
        HelperCity.GoToCityPage();
        HelperCity.ReturnCameraToCity();
        roadTrashMaintenanceSystem?.ResetSelectedRoadMaintenance();
    }
}
