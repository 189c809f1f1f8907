namespace Vantor;

/// <summary>Leads to the city's incomes; as long as there are none, it isn't there.</summary>
public sealed class CityIncomeButtonController : Component
{
    /// <summary>What is placed again reaches the record a moment later.</summary>
    const int ArchiveMilliseconds = 1000;

    public BaseTransition iconTransition = null!;

    readonly Listeners listeners = new();

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("sc", CityPanels.CityText("incomes"), static () => CityPages.Open(CityPages.Incomes));
        NotificationWithNumberTriggerComponent.AddTo<IncomeNotificationTrigger>(button);
        NotificationUI.AddTo(button, "seen_incomes");
        // a hidden button would hear nothing
        column.Add<CityIncomeButtonController>(one => one.iconTransition = MenuParts.Coming(button.Object));
    }

    protected override void OnCreated()
    {
        listeners
            .Add<OnCompleteBuilding>(_ => UpdateButtonState())
            .Add<OnRepairBuilding>(_ => UpdateButtonState())
            .Add<OnSquareStatuePlacedOrRemoved>(_ => UpdateButtonState())
            .Add<OnArchivedBuildingsUpdated>(_ => UpdateLater().Forget());
        UpdateButtonState();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    async Task UpdateLater()
    {
        await Wait.Milliseconds(ArchiveMilliseconds);
        if (!IsDestroyed)
            UpdateButtonState();
    }

    void UpdateButtonState() => iconTransition.DoTween(Containers.Get<RuntimePlayerCityScriptable>().Data.HasIncomeBuildings());
}
