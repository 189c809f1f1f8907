namespace Tests.Content;

public sealed class VehicleTests
{
    [Fact]
    public void Each_vehicle_has_every_part_that_its_frame_asks_for()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Prepare();
        foreach (var plan in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems)
            foreach (var model in (string[])[plan.newItemId, plan.goldItemId!])
                foreach (var part in plan.parts)
                    Assert.Equal((model, part.itemConfigId, part.amount), (model, part.itemConfigId, ModelLibrary.Content.Get(model).Parts.Count(one => Vehicles.KindOf(plan, one.Name) == part.itemConfigId)));
    }
}
