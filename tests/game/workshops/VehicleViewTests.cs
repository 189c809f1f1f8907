using static Vantor.Events.TriggerAssemblePartFeedback;

namespace Tests.Game.Workshops;

public sealed class VehicleViewTests : WorldTest
{
    const string WheelId = "car_wheel";

    [Fact]
    public void Camera_shows_each_newly_assembled_part_of_a_vehicle()
    {
        FeatureLoader.AddAllFeatures(World);
        var frameSettings = GameData.Get<SettingsFrameItemsConfigScriptable>().Data.allFrames["roadster_frame"];
        var vehicle = VehicleFactory.BuildVehicle(new SceneObject("place"), frameSettings, modelName: frameSettings.newItemId);
        vehicle.SetAllPartsEnabled(false); // removes all parts

        // moves the camera to the first missing wheel
        EventManager.Instance.DispatchEvent(new TriggerAssembleFocusOnPart(WheelId));
        StepWorld(30);

        foreach (var wheel in vehicle.parts.Where(static part => part.IsEquivalentPart(WheelId)))
        {
            // each of these events mounts the next wheel, which must be the one that the camera shows
            EventManager.Instance.DispatchEvent(new TriggerAssemblePartFeedback(WheelId, AssembleFeedbackType.ASSEMBLE));
            StepWorld(150);
            Assert.Same(wheel, vehicle.parts.Single(static part => part.GetIsCameraEnabled()));

            // the vehicle must have turned, so that this wheel is visible; at an angle of 0, its front points along the Z axis
            var expectedAngle = float.DegreesToRadians(wheel.vehicleAngle);
            Assert.Equal(MathF.Cos(expectedAngle), vehicle.Object.Forward.Z, precision: 2);
        }
    }
}
