namespace Vantor.UI;

/// <summary>Shows that the servers are under maintenance, and when they will be available again, if that is known.</summary>
public class UIServerMaintenanceError : UINetworkError
{
    public Text? textMessage;

    protected override void Listen(Listeners listeners) => listeners.Add<TriggerServerMaintenance>(ShowMaintenance);

    void ShowMaintenance(TriggerServerMaintenance maintenance)
    {
        textMessage?.Localized(maintenance.expectedReturn.Length == 0
            ? new(Texts.StartUp, "maintenance_text")
            : new(Texts.Base, "maintenance_description"), maintenance.expectedReturn);
        Open();
    }
}
