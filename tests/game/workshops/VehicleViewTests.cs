using static Vantor.Events.TriggerAssemblePartFeedback;

namespace Tests.Game.Workshops;

public sealed class VehicleViewTests : WorldTest
{
    const string WheelId = "car_wheel";

    [Fact]
    public void Camera_shows_each_newly_assembled_part_of_a_vehicle()
    {
        FeatureLoader.AddAllFeatures(World);
        var plan = DataContainers.Get<SettingsFrameItemsConfigScriptable>().Data.allFrames["roadster_frame"];
        var vehicle = VehicleFactory.BuildVehicle(new SceneObject("place"), plan, plan.newItemId);
        vehicle.SetAllPartsEnabled(false);
        EventManager.Instance.DispatchEvent(new TriggerAssembleFocusOnPart(WheelId));
        StepWorld(30);
        foreach (var wheel in vehicle.parts.Where(static part => part.IsEquivalentPart(WheelId)))
        {
            EventManager.Instance.DispatchEvent(new TriggerAssemblePartFeedback(WheelId, AssembleFeedbackType.ASSEMBLE));
            StepWorld(15);
            Assert.Same(wheel, vehicle.parts.Single(static part => part.GetIsCameraEnabled()));
            Assert.Equal(MathF.Cos(wheel.vehicleAngle * MathF.PI / 180), vehicle.Object.Forward.Z, 2);
        }
    }
}
