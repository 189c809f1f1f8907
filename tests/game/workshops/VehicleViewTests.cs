using static Vantor.Events.TriggerAssemblePartFeedback;

namespace Tests.Game.Workshops;

public sealed class VehicleViewTests : WorldTest
{
    const string Wheel = "car_wheel";

    [Fact]
    public void Whoever_builds_in_one_part_after_another_sees_each_of_them_arrive()
    {
        Features.AddAllTo(World);
        var plan = DataContainers.Get<SettingsFrameItemsConfigScriptable>().Data.allFrames["roadster_frame"];
        var vehicle = VehicleFactory.Build(new SceneObject("place"), plan, plan.newItemId);
        vehicle.SetAllPartsEnabled(false);
        EventManager.Instance.DispatchEvent(new TriggerAssembleFocusOnPart(Wheel));
        Step(30);
        foreach (var wheel in vehicle.parts.Where(static part => part.IsEquivalentPart(Wheel)))
        {
            EventManager.Instance.DispatchEvent(new TriggerAssemblePartFeedback(Wheel, AssembleFeedbackType.ASSEMBLE));
            Step(15);
            Assert.Same(wheel, vehicle.parts.Single(static part => part.GetIsCameraEnabled()));
            Assert.Equal(MathF.Cos(wheel.vehicleAngle * MathF.PI / 180), vehicle.Object.Forward.Z, 2);
        }
    }
}
