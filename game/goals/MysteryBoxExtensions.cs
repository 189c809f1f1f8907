namespace Vantor.RuntimeData;

public static class MysteryBoxExtensions
{
    extension(MysteryBoxData box)
    {
        /// <summary>Shows what was in the box; ends when the player has closed it.</summary>
        public Task OpenBox()
        {
            var closed = new TaskCompletionSource();
            Send(new TriggerRewardBox(box.rewards, closed.SetResult, box.mysteryboxConfigId));
            return closed.Task;
        }
    }
}
