namespace Vantor;

/// <summary>A pin on the map at which the tutorial's hand points.</summary>
public class PinTarget : TargetObject
{
    public TargetType targetType;
    public TargetPinType targetPinType;
    public string pinId = "";

    /// <summary>True to move the map's camera to the pin.</summary>
    public bool focusCamera = true;

    BaseGameplayPin? TargetPin
    {
        get
        {
            var map = GameData.MapPins;
            var pin = targetPinType switch
            {
                TargetPinType.ID => map.GetPinOnMap(pinId),
                TargetPinType.SELECTED_PIN => map.selectedPin,
                _ => map.GetPinOnMap(GameData.TutorialSettings.tutorialValues.ftuePinId),
            };
            return pin.NullIfDestroyed();
        }
    }

    public override bool CanGetTarget() => TargetPin is not null;

    /// <summary>Returns the pin or its button. Also moves the map's camera there if <see cref="focusCamera"/> is true.</summary>
    public override SceneObject? GetTarget()
    {
        var pin = TargetPin;
        if (pin is null)
            return null;

        // moves the camera at once, so that the pin is visible when the hand points at it
        if (focusCamera)
            Send(new TriggerCameraFocusPosition(pin.Object, imediate: true));

        var parts = pin.pinReferences;
        return targetType == TargetType.Button ? parts.button.Object : parts.Object;
    }

    public override void MoveIntoView()
    {
        if (focusCamera && TargetPin is { } pin)
            Send(new TriggerCameraFocusPosition(pin.Object));
    }

    public override void Release() { }

    public enum TargetType
    {
        Button = 0,
        Bounds = 1,
    }

    public enum TargetPinType
    {
        ID = 0,
        SELECTED_PIN = 1,
        FTUE_PIN = 2,
    }
}
