namespace Vantor.Server;

/// <summary>For each hall a frame with all its parts, and one that lacks two.</summary>
public sealed class AssemblyPreparation : IPreparation
{
    public void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (progress == SampleProgress.New)
            return;
        foreach (var frames in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.GroupBy(static frame => frame.frameType))
            foreach (var (frame, missing) in frames.Zip((int[])[0, 2]))
            {
                Give(frame.id);
                foreach (var part in frame.parts.SelectMany(static part => Enumerable.Repeat(part.itemConfigId, part.amount)).Skip(missing))
                    Give(part);
            }

        void Give(string kind)
        {
            var item = Items.Complete(new() { itemConfigId = kind, state = ItemState.NORMAL }, settings, now);
            player.Inventory.itemsData.Add(item);
        }
    }
}
