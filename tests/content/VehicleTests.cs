namespace Tests.Content;

public sealed class VehicleTests
{
    [Fact]
    public void Each_vehicle_has_exactly_the_parts_that_its_frame_asks_for()
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        foreach (var frame in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems)
            foreach (var vehicleId in (string[])[frame.newItemId, frame.goldItemId!])
            {
                // the vehicle's model must have a place for each part that the player adds to the frame
                var partsOfModel = ModelLibrary.Shared.GetModel(vehicleId).Parts.Select(part => VehicleFactory.GetPartItemId(frame, part.Name)).ToArray();
                foreach (var part in frame.parts)
                {
                    var count = partsOfModel.Count(itemId => itemId == part.itemConfigId);
                    Assert.True(count == part.amount, $"{frame.id} takes {part.amount} of {part.itemConfigId}, but {vehicleId} has room for {count}");
                }
            }
    }
}
