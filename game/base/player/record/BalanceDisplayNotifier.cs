namespace Vantor.RuntimeData;

/// <summary>
/// Updates the displays of the player's balances, such as coins. Waits one frame, so that the caller can set the new balances first.
/// </summary>
public static class BalanceDisplayNotifier
{
    /// <param name="changes">The amounts by which the balances change.</param>
    /// <param name="isAnimated">False shows the new balances at once, without rewards that fly over the screen.</param>
    public static void ShowChangesNextFrame(List<RewardValueData> changes, bool isAnimated = true)
    {
        if (changes.Count > 0)
            SendNextFrame([.. changes], isAnimated).Forget();
    }

    static async Task SendNextFrame(RewardValueData[] changes, bool isAnimated)
    {
        await HelperCore.WaitAtLeastOneFrame();
        EventManager.Instance.DispatchEvent(new TriggerGameUpdateUpdatableValueEvent(changes, isAnimated));
    }
}
