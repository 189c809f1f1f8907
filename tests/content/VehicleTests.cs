namespace Tests.Content;

public sealed class VehicleTests
{
    [Fact]
    public void Each_vehicle_has_exactly_the_parts_that_its_frame_asks_for()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        var faults =
            from plan in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems
            from model in (string[])[plan.newItemId, plan.goldItemId!]
            from part in plan.parts
            let views = ModelLibrary.Shared.GetModel(model).Parts.Count(modelPart => VehicleFactory.GetPartItemId(plan, modelPart.Name) == part.itemConfigId)
            where views != part.amount
            select $"{plan.id} takes {part.amount} of {part.itemConfigId}, but {model} has room for {views}";
        Assert.Empty(faults);
    }
}
