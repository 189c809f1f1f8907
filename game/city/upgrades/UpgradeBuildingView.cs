namespace Vantor;

/// <summary>
/// Page on which the player upgrades a building, first in small steps (minor levels) and then to the next major level. It lies beside the building or over the
/// page that opened it.
/// </summary>
public partial class UpgradeBuildingView : Component
{
    public const string POPUP_UPGRADE_PAGE_KEYs = CityPages.UpgradePopup;

    /// <summary>Position of the building on the screen while this page is open: at the right of the panel, or above it in a tall window.</summary>
    static readonly Vector2 positionBesidePanel = new(0.75f, 0.5f), positionAbovePanel = new(0.5f, 0.72f);

    public UIPage page = null!;
    public MajorUpgradeBuildingView majorUpgradeView = null!;
    public MinorUpgradeBuildingView minorUpgradeView = null!;
    public BaseTransition sideViewTransition = null!, lightBoxTransition = null!;

    BuildingView? buildingView;

    /// <summary>Value of <see cref="IsBesideBuilding"/>.</summary>
    bool useSideView;

    /// <summary>True to leave the camera at the building when the page closes.</summary>
    bool skipResetCamera;

    public BuildingSaveData? buildingSaveData { get; private set; }

    /// <summary>True if the building is visible beside the panel. False if the page was opened inside a building or from a list.</summary>
    bool IsBesideBuilding { get => useSideView; set => useSideView = value; }

    /// <summary>True if the player sees the city with the building, which is then selected before this page opens. False in a room or a list.</summary>
    static bool IsBuildingVisible => GameData.City is { SelectedBuilding: not null, enteringBuilding: false };

    bool IsWindowTall => Rect.Height > Rect.Width;

    /// <summary>True if another popup covers this page. The page returns when that popup closes.</summary>
    static bool IsCovered => GameData.Pages.popupStack.Contains(POPUP_UPGRADE_PAGE_KEYs);

    /// <summary>Shows the next minor or major level of the building, depending on which one comes next.</summary>
    public void FillMenu()
    {
        ResetViews();

        IsBesideBuilding = IsBuildingVisible;
        buildingSaveData = GameData.UpgradingBuilding.buildingSaveData;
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

        ArrangePage();
        if (IsBesideBuilding)
            FocusCameraOnBuilding();
    }

    /// <summary>Places the panel. Beside a building, the page has no dark background, but shows the player's balances.</summary>
    void ArrangePage()
    {
        PlacePanel();
        sideViewTransition.DoTween(doEnable: IsBesideBuilding);
        lightBoxTransition.DoTween(doEnable: !IsBesideBuilding);
        balances.SetActive(IsBesideBuilding);
    }

    void FocusCameraOnBuilding()
    {
        buildingView = GameData.City.GetBuildingViewByPlayerBuildingId(buildingSaveData!.playerBuildingId);
        if (buildingView is null)
            VtrLogger.LogException("buildingView is null. Why?");
        else
            buildingView.FocusModelCamera(IsWindowTall ? positionAbovePanel : positionBesidePanel);
    }

    void ResetViews()
    {
        majorUpgradeView.ResetView();
        minorUpgradeView.ResetView();
    }

    /// <summary>
    /// Closes the page and returns to the previous one. Does nothing while the server hasn't confirmed the minor levels that the player bought last.
    /// </summary>
    public void Close()
    {
        if (minorUpgradeView.minorUpgradesPending)
            return;

        var previousPage = GameData.UpgradingBuilding.previousPageUpgrade;

        // Exit deselects the building, but the previous page needs it
        var buildingToSelectAgain = IsBesideBuilding ? GameData.City.SelectedBuilding : null;
        Exit(skipResetCamera: false);

        var hasPreviousPage = previousPage.Length > 0;
        if (hasPreviousPage)
        {
            if (buildingToSelectAgain is not null)
                GameData.City.SelectBuilding(buildingToSelectAgain);
            Send(new TriggerChangePage(previousPage));
        }

        GameData.UpgradingBuilding.ResetSelected();
    }

    /// <summary>Closes the page without opening the previous one.</summary>
    /// <param name="skipResetCamera">True to leave the camera at the building, because an animation follows there.</param>
    public void Exit(bool skipResetCamera)
    {
        this.skipResetCamera = skipResetCamera;
        ResetViews();
        Send(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Hides the page, and sends the minor levels that the player has bought to the server.</summary>
    public void OnExitPage()
    {
        sideViewTransition.Hide();
        lightBoxTransition.Hide();
        FadeOutNetWorth();
        minorUpgradeView.SendBoughtLevels();
        if (IsBesideBuilding && !IsCovered)
            LeaveBuilding();
    }

    /// <summary>Deselects the building and returns to the city. If the time of the building's upgrade is over, shows its new level there.</summary>
    void LeaveBuilding()
    {
        var mustCompleteUpgrade = GameData.UpgradingBuilding is { buildingSaveData: not null, forceUpgrade: true };

        // the camera stays at the building if an animation follows there
        var staysAtBuilding = skipResetCamera || mustCompleteUpgrade;
        skipResetCamera = false;
        if (!staysAtBuilding)
            HelperCity.ReturnCameraToCity();
        GameData.City.DeselectBuilding();

        // an animation opens the main page itself when it ends
        if (mustCompleteUpgrade)
            Send(new TriggerUpgradeCompleteBuilding());
        else if (!GameData.CityAnimation.IsRunning)
            Send(new TriggerChangePage(CityPages.Main));
    }
}
