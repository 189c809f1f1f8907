namespace Vantor;

/// <summary>The page of a statue square. It shows the statue and what it earns, and leads to the list of statues.</summary>
public partial class SquareStatueBuildingMenu : Component
{
    const string LOCALIZE_FIX_KEY = "fix_button";

    /// <summary>The objects that are shown while the statue square is damaged.</summary>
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
    public float delayToUpgrade = 0.5f;

    readonly Listeners listeners = new();
    SquareStatueBuildingView? statueBuildingView;
    SquareStatueSaveData? squareStatueSaveData;
    Routine? upgradeRoutine;
    bool isOpen, isUpgrading;

    protected override void OnCreated() => listeners.Add<OnUpgradeSquareStatueBuilding>(_ =>
    {
        isUpgrading = false;
        if (isOpen)
            FillMenu();
    }).Add<OnRequestRefused>(_ => isUpgrading = false);

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OnEnterPage()
    {
        isOpen = true;
        FloatingSignCanvas.SetSignsHidden(World, true);
        squareMenu.DoTween(true);
        selectMenu.DoTween(false);
        FillMenu();
    }

    public void FillMenu()
    {
        SetInteractable(false);
        statueBuildingView = GameData.City.SelectedBuilding as SquareStatueBuildingView;
        if (statueBuildingView is not { } square)
        {
            Close();
            return;
        }

        squareStatueSaveData = square.GetAppliedStatue();
        statueName.Content = squareStatueSaveData?.GetBuildingLocalizedName() ?? square.GetBuildingLocalizedName();
        statueDescription.Content = squareStatueSaveData?.GetBuildingLocalizedDescription() ?? "";
        emptyStatue.DoTween(squareStatueSaveData is null);
        placedStatue.DoTween(squareStatueSaveData is not null);
        ShowDamage(square);
        ShowNetworth();
        UpgradeIfEarned();
        square.FocusModelCamera(BuildingMenuPartFactory.BuildingPositionBesidePanel);
    }

    void ShowDamage(BuildingView square)
    {
        var isDamaged = square.GetBuildingStatus() == BuildingStatus.MAINTENANCE;
        Array.ForEach(maintenanceObj, part => part.SetActive(isDamaged));
        Array.ForEach(normalObj, part => part.SetActive(!isDamaged));
        Array.ForEach(repairSquareButtons, static button => button.Object.SetActive(false));
        if (!isDamaged)
            return;

        if (GameData.Player.playerCityMaintenance
            .GetBuildingActiveMaintenance(square.GetPlayerBuildingId() ?? "") is not { } damage)
        {
            VtrLogger.LogException("activeMaintenance is null. Why?");
            return;
        }

        foreach (var button in repairSquareButtons)
        {
            button.FillCheckCostsButton(RepairBuildingMaintenance, StringTables.Get(TextTables.VisitAndMaintenance, LOCALIZE_FIX_KEY),
                GameData.Get<SettingsCityMaintenanceScriptable>().Data.GetCostById(damage.costReward));
            button.Object.SetActive(true);
        }
    }

    void ShowNetworth()
    {
        nwPerTimeContent.SetActive(squareStatueSaveData is not null);
        var level = squareStatueSaveData?.GetStatueLevel() ?? StatuesLevel.NONE;
        for (var index = 0; index < levelIcons.Length; index++)
            levelIcons[index].SetActive(index == (int)level);
        var settings = GameData.Get<SettingsSquareStatueScriptable>().Data;
        networthText.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + settings.GetNWPerLevel(level);
        timeText.Content = $"{HelperConvertAndFormat.GetTextIcon("TIME")}{DecorationTexts.FormatDuration(settings.timeToGenerateMins)}";
    }

    /// <summary>Upgrades the statue after a short delay if the player has completed its collection again. Otherwise enables the page's buttons.</summary>
    void UpgradeIfEarned()
    {
        if (squareStatueSaveData is { } statue
            && statue.level < Math.Min((int)StatuesLevel.LENGTH,
                GameData.Collections.GetCollectionTimesCompleted(statue.statueConfigId)))
            upgradeRoutine = StartRoutine(UpgradeAfterDelay());
        else
            SetInteractable(true);
    }

    IEnumerator UpgradeAfterDelay()
    {
        yield return new WaitSeconds(delayToUpgrade);
        if (!isOpen)
            yield break;
        isUpgrading = true;
        Send(new TriggerUpgradeSquareStatue());
    }

    void SetInteractable(bool isInteractable) => interactableCanvas.IsInteractable = interactableCanvas.CatchesTouches = isInteractable;

    public void OnClickAddStatue() => OpenSelectStatueMenu();

    public void OnClickEditStatue() => OpenSelectStatueMenu();

    void OpenSelectStatueMenu()
    {
        selectStatueMenu.Initialize();
        squareMenu.DoTween(false);
        selectMenu.DoTween(true);
    }

    public virtual void CloseSelectStatueMenu()
    {
        selectStatueMenu.Close();
        squareMenu.DoTween(true);
        selectMenu.DoTween(false);
        FillMenu();
    }

    /// <summary>Returns to the city, unless the statue is just being upgraded.</summary>
    public virtual void Close()
    {
        if (!isUpgrading)
            Send(new TriggerChangePage(CityPages.Main));
    }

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
        if (statueBuildingView.NullIfDestroyed() is { } square)
            Send(new TriggerRepairBuildingMaintenance(square));
    }
}
