namespace Vantor;

/// <summary>Leads to the city's incomes; as long as there are none, it isn't there.</summary>
public sealed class CityIncomeButtonController : Component
{
    public BaseTransition iconTransition = null!;

    readonly Listeners listeners = new();

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("sc", CityPanels.CityText("incomes"), static () => CityPages.Open(CityPages.Incomes));
        NotificationWithNumberTriggerComponent.AddTo<IncomeNotificationTrigger>(button);
        NotificationUI.AddTo(button, "seen_incomes", CityPages.Incomes);
        // a hidden button would hear nothing
        column.Add<CityIncomeButtonController>(one => one.iconTransition = MenuParts.Coming(button.Object));
    }

    protected override void OnCreated()
    {
        listeners.Add<OnRecordsChanged>(_ => UpdateButtonState());
        UpdateButtonState();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateButtonState() => iconTransition.DoTween(Containers.Get<RuntimePlayerCityScriptable>().Data.HasIncomeBuildings());
}
