namespace Vantor;

/// <summary>The page of a statue square. It shows the statue and what it earns, and leads to the list of statues.</summary>
public partial class SquareStatueBuildingMenu : Component
{
    const string LOCALIZE_FIX_KEY = "fix_button";

    /// <summary>The objects that are shown while the statue square is damaged, besides the repair buttons.</summary>
    public SceneObject[] maintenanceObj = [];

    /// <summary>The objects that are shown while the statue square is intact.</summary>
    public SceneObject[] normalObj = [];

    public BaseTransition emptyStatue = null!, placedStatue = null!, squareMenu = null!, selectMenu = null!;
    public CostButtonUI[] repairSquareButtons = [];
    public SceneObject nwPerTimeContent = null!;
    public Text networthText = null!, timeText = null!, statueName = null!, statueDescription = null!;
    public SelectStatueMenu selectStatueMenu = null!;
    public CanvasGroup interactableCanvas = null!;

    /// <summary>The icons that stand for the statue levels, one for each level.</summary>
    public SceneObject[] levelIcons = [];

    /// <summary>The seconds from the opening of the page until the statue is upgraded. The view has reached the square by then.</summary>
    public float delayToUpgrade = 1.1f;

    readonly Listeners listeners = new();
    SquareStatueBuildingView? statueBuildingView;
    Routine? upgradeRoutine;
    bool isOpen, isUpgrading;

    protected override void OnCreated() => listeners
        .Add<OnUpgradeSquareStatueBuilding>(_ => ShowUpgradedStatue())
        .Add<OnRequestRefused>(_ => isUpgrading = false);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ShowUpgradedStatue()
    {
        isUpgrading = false;
        if (isOpen)
            upgradeRoutine = StartRoutine(FillWhenStatueHasNewMetal());
    }

    /// <summary>Shows the new level when the statue has changed its metal, too.</summary>
    IEnumerator FillWhenStatueHasNewMetal()
    {
        yield return new WaitWhile(() => statueBuildingView.NullIfDestroyed()?.squareStatueModel.NullIfDestroyed()?.IsWaitingForMetal == true);
        FillMenu();
    }

    public void OnEnterPage()
    {
        isOpen = true;
        FloatingSignCanvas.SetSignsHidden(World, true);
        ShowSquareMenuAfterFlight();
        selectMenu.Hide();
        FillMenu();
    }

    /// <summary>Lets the panel about the square appear when the camera has arrived there.</summary>
    void ShowSquareMenuAfterFlight()
    {
        // the panel is still visible if the page was open before
        squareMenu.SetState(false);

        var fade = squareMenu.Object.Get<CanvasGroupTransition>()!;
        fade.enterDelay = BuildingMenuPartFactory.GetPanelDelaySeconds();
        squareMenu.Show();

        // the panel returns from the list of statues without a delay
        fade.enterDelay = 0;
    }

    /// <summary>Shows the selected statue square. If its statue can be upgraded, the upgrade begins, and the page ignores taps until it ends.</summary>
    public void FillMenu()
    {
        SetInteractable(false);
        statueBuildingView = GameData.City.SelectedBuilding as SquareStatueBuildingView;
        if (statueBuildingView is null)
        {
            Close();
            return;
        }

        var statue = statueBuildingView.GetAppliedStatue();
        ShowStatueOrEmptySquare(statueBuildingView, statue);
        ShowDamage(statueBuildingView);
        ShowNetworth(statue);
        if (statueBuildingView.CanUpgradeStatue)
            upgradeRoutine = StartRoutine(UpgradeAfterDelay());
        else
            SetInteractable(true);

        statueBuildingView.FocusBesidePanel();
    }

    void ShowStatueOrEmptySquare(BuildingView square, SquareStatueSaveData? statue)
    {
        statueName.Content = statue?.GetBuildingLocalizedName() ?? square.GetBuildingLocalizedName();
        statueDescription.Content = statue?.GetBuildingLocalizedDescription() ?? "";

        var isEmpty = statue is null;
        emptyStatue.DoTween(doEnable: isEmpty);
        placedStatue.DoTween(doEnable: !isEmpty);
    }

    /// <summary>Shows a text and the button for the repair if the square is damaged, otherwise the button that leads to the list of statues.</summary>
    void ShowDamage(BuildingView square)
    {
        var isDamaged = square.GetBuildingStatus() == BuildingStatus.MAINTENANCE;
        Array.ForEach(maintenanceObj, part => part.SetActive(isDamaged));
        Array.ForEach(normalObj, part => part.SetActive(!isDamaged));

        // a repair button is visible only together with its price
        Array.ForEach(repairSquareButtons, static button => button.Object.SetActive(false));
        if (isDamaged)
            ShowRepairButtons(square);
    }

    /// <summary>Shows the buttons for the repair with their price. They stay hidden if the player's record doesn't contain the damage.</summary>
    void ShowRepairButtons(BuildingView square)
    {
        var damage = GameData.Player.playerCityMaintenance.GetBuildingActiveMaintenance(square.GetPlayerBuildingId() ?? "");
        if (damage is null)
        {
            VtrLogger.LogException("activeMaintenance is null. Why?");
            return;
        }

        var repairCost = GameData.Get<SettingsCityMaintenanceScriptable>().Data.GetCostById(damage.costReward);
        var repairText = StringTables.Get(TextTables.VisitAndMaintenance, LOCALIZE_FIX_KEY);
        foreach (var button in repairSquareButtons)
        {
            button.FillCheckCostsButton(RepairBuildingMaintenance, repairText, repairCost);
            button.Object.SetActive(true);
        }
    }

    /// <summary>Shows the metal of the square's statue, and how much net worth it earns. Hides both if there is no statue.</summary>
    void ShowNetworth(SquareStatueSaveData? statue)
    {
        nwPerTimeContent.SetActive(statue is not null);

        // without a statue, the level is NONE, which has no icon
        var level = statue?.GetStatueLevel() ?? StatuesLevel.NONE;
        for (var index = 0; index < levelIcons.Length; index++)
        {
            var levelOfIcon = (StatuesLevel)index;
            levelIcons[index].SetActive(levelOfIcon == level);
        }

        var settings = GameData.Get<SettingsSquareStatueScriptable>().Data;
        networthText.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + settings.GetNWPerLevel(level);
        timeText.Content = $"{HelperConvertAndFormat.GetTextIcon("TIME")}{DecorationTexts.FormatDuration(settings.timeToGenerateMins)}";
    }

    /// <summary>Upgrades the statue a moment after the page has opened, unless the page has been closed by then.</summary>
    IEnumerator UpgradeAfterDelay()
    {
        yield return new WaitSeconds(delayToUpgrade);
        if (!isOpen)
            yield break;

        // the player can't close the page while this is true
        isUpgrading = true;
        Send(new TriggerUpgradeSquareStatue());
    }

    void SetInteractable(bool isInteractable)
    {
        interactableCanvas.IsInteractable = isInteractable;
        interactableCanvas.CatchesTouches = isInteractable;
    }

    public void OnClickAddStatue() => OpenSelectStatueMenu();

    public void OnClickEditStatue() => OpenSelectStatueMenu();

    /// <summary>Shows the list of statues in the place of the panel about the square.</summary>
    void OpenSelectStatueMenu()
    {
        selectStatueMenu.Initialize();
        squareMenu.Hide();
        selectMenu.Show();
    }

    /// <summary>Returns from the list of statues to the panel about the square.</summary>
    public virtual void CloseSelectStatueMenu()
    {
        selectStatueMenu.Close();
        squareMenu.Show();
        selectMenu.Hide();
        FillMenu();
    }

    /// <summary>Returns to the city, unless the statue is just being upgraded.</summary>
    public virtual void Close()
    {
        if (!isUpgrading)
            Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Called when the page closes. Ends everything that the page has begun, and returns the view to the city.</summary>
    public virtual void Exit()
    {
        isOpen = false;
        FloatingSignCanvas.SetSignsHidden(World, false);
        upgradeRoutine?.Stop();
        selectStatueMenu.Close();
        HelperCity.ReturnCameraToCity();
        GameData.City.DeselectBuilding();
        GameData.SelectedBuilding.ResetSelectedSaveBuilding();
    }

    public void RepairBuildingMaintenance()
    {
        var square = statueBuildingView.NullIfDestroyed();
        if (square is not null)
            Send(new TriggerRepairBuildingMaintenance(square));
    }
}
