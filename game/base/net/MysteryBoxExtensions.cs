namespace Vantor.RuntimeData;

public static class MysteryBoxExtensions
{
    extension(SettingsMysteryBoxData box)
    {
        /// <summary>Loads the picture of a closed or open mystery box. The caller must release it.</summary>
        public AddressableAsset<Picture> LoadAssetAsync(bool isOpen) => new(isOpen ? $"{box.iconId}_open" : box.iconId);
    }

    extension(MysteryBoxData box)
    {
        /// <summary>Shows the content of the mystery box in a popup. Ends when the player has closed this popup.</summary>
        /// <param name="boxOriginText">A text that explains where the box comes from, or null if the player knows it.</param>
        public Task OpenBox(LocalizedText? boxOriginText = null)
        {
            var closed = new TaskCompletionSource();
            Send(new TriggerRewardBox(box.rewards, closed.SetResult, box.mysteryboxConfigId, boxOriginText));
            return closed.Task;
        }
    }
}
