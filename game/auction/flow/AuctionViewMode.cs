namespace Vantor.UI;

/// <summary>Leads somebody who only looks from unit to unit.</summary>
public partial class AuctionViewMode : Component
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();

    /// <summary>To the unit before and to the next one.</summary>
    public List<SceneObject> arrows = [];

    protected override void OnCreated() => arrows.ForEach(arrow => arrow.SetActive(runtimeGameplay.Value.Data.selectedAuction.unitAmount > 1));

    public void GoToPreviousUnit() => Choose(AuctionViewModeCommand.Previous);

    public void GoToNextUnit() => Choose(AuctionViewModeCommand.Next);

    public void FinishAuction() => Choose(AuctionViewModeCommand.Finish);

    static void Choose(AuctionViewModeCommand command) => Send(new OnAuctionViewModeCommandChosen(command));
}
