namespace Vantor.UI;

/// <summary>The servers are being worked on; it says when they come back, if that is known.</summary>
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
