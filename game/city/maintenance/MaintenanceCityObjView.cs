namespace Vantor;

/// <summary>Makes a piece of trash on the road tappable. During a visit, a sign above it shows that the player can help.</summary>
public class MaintenanceCityObjView : BaseInteractableCityObjView
{
    const float SignHeight = 3.4f;

    RoadMaintenanceCityObjController maintenanceController = null!;
    SceneObject? notificationView;

    static bool IsVisiting => GameData.Player.isVisitingCity;

    public void SetMaintenanceView(RoadMaintenanceCityObjController controller)
    {
        maintenanceController = controller;
        SetUnselected();
    }

    /// <summary>Shows or hides the sign above the trash.</summary>
    void ShowNotification(bool isShown)
    {
        if (!isShown)
        {
            notificationView?.SetActive(false);
            return;
        }

        notificationView ??= BuildSign();
        notificationView.SetActive(true);
        // signs don't follow their objects while they are hidden
        FloatingSignCanvas.RequestPositionUpdate(notificationView);
    }

    SceneObject BuildSign()
    {
        var sign = FloatingSignCanvas.AddSign(Object, SignHeight);
        CityPinFactory.AddPin(sign, "dirty", ButtonStyle.Accent, OnInteractableObj, size: 46);
        return sign;
    }

    /// <summary>Opens the page for cleaning up this piece of trash.</summary>
    public override void OnInteractableObj()
    {
        if (HelperCore.HasTutorial())
            return;

        maintenanceController.SetSelectedMaintenance();
        CityPages.OpenPage(CityPages.RoadTrash);
    }

    /// <summary>Hides the sign while the player looks at the trash from close by, and ignores further taps on it.</summary>
    public void SetSelectedMaintenance()
    {
        ShowNotification(false);
        cityObjectComponent.SetObjCollider(false);
    }

    public void SetUnselected()
    {
        ShowNotification(IsVisiting);
        cityObjectComponent.SetObjCollider(true);
    }
}
