namespace Vantor.RuntimeData;

public static class MysteryBoxExtensions
{
    extension(SettingsMysteryBoxData box)
    {
        /// <summary>The picture of a box, closed or open, for the caller to give back.</summary>
        public AddressableAsset<Picture> LoadAssetAsync(bool open) => new(open ? $"{box.iconId}_open" : box.iconId);
    }

    extension(MysteryBoxData box)
    {
        /// <summary>Shows what was in the box; ends when the player has closed it.</summary>
        /// <param name="reason">Why it comes, where the player can't know.</param>
        public Task OpenBox(LocalizedText? reason = null)
        {
            var closed = new TaskCompletionSource();
            Send(new TriggerRewardBox(box.rewards, closed.SetResult, box.mysteryboxConfigId, reason));
            return closed.Task;
        }
    }
}
