namespace Vantor.UI;

/// <summary>The buttons that lead from one storage unit to the next, for a player who only looks around.</summary>
public partial class AuctionViewMode : Component
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();

    /// <summary>The buttons for the previous and the next storage unit.</summary>
    public List<SceneObject> arrows = [];

    protected override void OnCreated()
    {
        var hasSeveralUnits = runtimeGameplay.Value.Data.selectedAuction.unitAmount > 1;
        foreach (var arrow in arrows)
            arrow.SetActive(hasSeveralUnits);
    }

    public void GoToPreviousUnit() => SendCommand(AuctionViewModeCommand.Previous);

    public void GoToNextUnit() => SendCommand(AuctionViewModeCommand.Next);

    public void FinishAuction() => SendCommand(AuctionViewModeCommand.Finish);

    static void SendCommand(AuctionViewModeCommand command) => Send(new OnAuctionViewModeCommandChosen(command));
}
