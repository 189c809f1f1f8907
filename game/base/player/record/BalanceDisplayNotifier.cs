namespace Vantor.RuntimeData;

/// <summary>
/// Updates the displays of the player's balances, such as coins. Waits one frame, so that the caller can set the new balances first.
/// </summary>
public static class BalanceDisplayNotifier
{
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
