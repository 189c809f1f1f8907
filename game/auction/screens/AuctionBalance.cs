namespace Vantor.UI;

/// <summary>Keeps the player's coins in view while he bids.</summary>
public sealed class AuctionBalance : Component
{
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public UpdatableValue value = null!;

    int shown = -1;

    protected override void OnStep()
    {
        if (playerWallet.Value.Data.sc is var coins && coins == shown)
            return;
        value.SetValue(coins, doFeedback: shown >= 0);
        shown = coins;
    }
}
