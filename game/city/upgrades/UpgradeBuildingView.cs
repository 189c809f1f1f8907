namespace Vantor;

/// <summary>The popup in which a building rises: by small steps as long as its level has any left, then by a level. It lies
/// beside the building, or over the page from which it was opened.</summary>
public partial class UpgradeBuildingView : Component
{
    public const string POPUP_UPGRADE_PAGE_KEYs = CityPages.Upgrade;

    /// <summary>Where on the screen the building stands meanwhile.</summary>
    static readonly Vector2 besidePanel = new(0.75f, 0.5f);

    public UIPage page = null!;
    public MajorUpgradeBuildingView majorUpgradeView = null!;
    public MinorUpgradeBuildingView minorUpgradeView = null!;
    public BaseTransition sideViewTransition = null!, lightBoxTransition = null!;

    BuildingView? buildingView;
    bool useSideView, skipResetCamera;

    public BuildingSaveData? buildingSaveData { get; private set; }

    static UpgradingBuildingData Upgrading => Containers.Get<RuntimeUpgradingBuildingScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static RuntimeCityDoingFeedbackData Doing => Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    /// <summary>Another popup lies over this one, which comes back when that closes.</summary>
    static bool IsCovered => Containers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(POPUP_UPGRADE_PAGE_KEYs);

    public void FillMenu()
    {
        ResetViews();
        useSideView = City is { SelectedBuilding: not null, enteringBuilding: false };
        buildingSaveData = Upgrading.buildingSaveData;
        if (buildingSaveData is null)
        {
            VtrLogger.LogException("buildingSaveData is null. Why?");
            Close();
            return;
        }
        titleText.Content = buildingSaveData.GetBuildingData()?.GetBuildingLocalizedName() ?? "";
        if (buildingSaveData.IsDoingMinorLevels())
            minorUpgradeView.FillMinorView();
        else
            majorUpgradeView.FillMajorView();
        PlacePanel();
        sideViewTransition.DoTween(useSideView);
        lightBoxTransition.DoTween(!useSideView);
        balances.SetActive(useSideView);
        if (useSideView)
            LookAtBuilding();
    }

    void LookAtBuilding()
    {
        buildingView = City.GetBuildingViewByPlayerBuildingId(buildingSaveData!.playerBuildingId);
        if (buildingView is null)
            VtrLogger.LogException("buildingView is null. Why?");
        else
            buildingView.FocusModelCamera(besidePanel);
    }

    void ResetViews()
    {
        majorUpgradeView.ResetView();
        minorUpgradeView.ResetView();
    }

    /// <summary>Leaves for good. Steps that are still on their way to the server come first.</summary>
    public void Close()
    {
        if (minorUpgradeView.minorUpgradesPending)
            return;
        var (previous, beside) = (Upgrading.previousPageUpgrade, useSideView ? City.SelectedBuilding : null);
        Exit(false);
        if (previous.Length > 0)
        {
            // leaving has let go of the building
            if (beside is not null)
                City.SetSelectedBuilding(beside, true);
            Send(new TriggerChangePage(previous));
        }
        Upgrading.ResetSelected();
    }

    /// <param name="skipResetCamera">Leaves the camera at the building, where something is about to happen.</param>
    public void Exit(bool skipResetCamera)
    {
        this.skipResetCamera = skipResetCamera;
        ResetViews();
        Send(new TriggerClosePopup(closeAllPopups: true));
    }

    public void OnExitPage()
    {
        sideViewTransition.DoTween(false);
        lightBoxTransition.DoTween(false);
        minorUpgradeView.SendDoMinorUpgrade();
        if (useSideView && !IsCovered)
            LeaveBuilding();
    }

    /// <summary>Back to the city, unless the building is to show at once what has become of it.</summary>
    void LeaveBuilding()
    {
        var isForced = Upgrading is { buildingSaveData: not null, forceUpgrade: true };
        if (!skipResetCamera && !isForced)
            HelperCity.ReturnCameraToCity();
        skipResetCamera = false;
        City.ResetSelectedBuilding(null, editCityStatus: true);
        if (isForced)
            Send(new TriggerUpgradeCompleteBuilding());
        else if (!Doing.doingFeedback)
            Send(new TriggerChangePage(CityPages.Main));
    }
}
