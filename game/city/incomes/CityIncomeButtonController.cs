namespace Vantor;

/// <summary>Button that opens the list of the city's incomes. It is hidden while the city has none.</summary>
public sealed class CityIncomeButtonController : Component
{
    public BaseTransition iconTransition = null!;

    readonly Listeners listeners = new();

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("sc", CityPanels.CityText("incomes"), static () => CityPages.Open(CityPages.Incomes));
        NotificationWithNumberTriggerComponent.AddTo<IncomeNotificationTrigger>(button);
        NotificationUI.AddTo(button, "seen_incomes", CityPages.Incomes);
        // added to the column, because a hidden button receives no events
        column.Add<CityIncomeButtonController>(one => one.iconTransition = BuildingMenuParts.FadingPart(button.Object));
    }

    protected override void OnCreated()
    {
        listeners.Add<OnPlayerDataChanged>(_ => UpdateButtonState());
        UpdateButtonState();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateButtonState() => iconTransition.DoTween(DataContainers.Get<RuntimePlayerCityScriptable>().Data.HasIncomeBuildings());
}
