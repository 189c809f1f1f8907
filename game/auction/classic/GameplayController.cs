namespace Vantor;

/// <summary>The steps of an auction that depend on its kind, such as classic, big five or quiz.</summary>
public interface IGameplayStrategy
{
    GameplayUnitModel CreateUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex);

    /// <summary>Assigns a room of the scene to each storage unit, and places the unit's items in it.</summary>
    IEnumerator PositionItems(List<AsyncItemViewList> spawnedItems, List<GameplayUnitModel> auctionUnitModels, List<AuctionSpaceView> auctionSpaces);

    void GoToResults();

    bool HasBots();
}

/// <summary>The base of the controllers that run an auction, from its first storage unit to its last.</summary>
public abstract class GameplayController : Component
{
    protected const string CAMERA_PAGE = AuctionPageNames.CameraAnimation, VIEW_MODE_PAGE = AuctionPageNames.ViewMode;

    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWalletScriptable = new();
    public AddressableScriptableReference<RuntimeHaulScriptable> haulScriptable = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> playerStatusScriptable = new();
    public AddressableScriptableReference<SettingsPowerUpScriptable> powerUpScriptable = new();

    protected RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    public abstract IEnumerator Run();

    /// <summary>Lets the player look into one storage unit after the other, without bidding.</summary>
    public IEnumerator RunViewMode()
    {
        var unitCount = Gameplay.auctionUnitModels.Count;
        var index = 0;
        while (true)
        {
            yield return ShowUnit(index);

            var chosen = new WaitForEvent<OnAuctionViewModeCommandChosen>();
            yield return chosen;
            switch (chosen.gameEvent!.command)
            {
                case AuctionViewModeCommand.Previous:
                    index = (index + unitCount - 1) % unitCount;
                    break;
                case AuctionViewModeCommand.Next:
                    index = (index + 1) % unitCount;
                    break;
                case AuctionViewModeCommand.Finish:
                    yield break;
            }
        }
    }

    /// <summary>Opens a storage unit and moves the camera to its items.</summary>
    IEnumerator ShowUnit(int index)
    {
        var unit = Gameplay.auctionUnitModels[index];
        yield return unit.WaitAuctionSpace();
        yield return Gameplay.autoCameraController!.FocusOnUnit(index);
        Send(new TriggerChangePage(CAMERA_PAGE));

        // if the player has come back from the next storage unit, its room is still open
        ShutRoomOfNextUnit(index);

        var room = unit.unitView!;
        yield return unit.itemViews.WaitItemViewsCoroutine();
        yield return room.DoDoorAnimation(doOpen: true);
        yield return room.DoCameraAnimation();
        Send(new TriggerChangePage(VIEW_MODE_PAGE));
    }

    /// <summary>Shuts the room of the storage unit that follows this one, unless both use the same room.</summary>
    void ShutRoomOfNextUnit(int index)
    {
        var units = Gameplay.auctionUnitModels;
        var nextUnit = units[(index + 1) % units.Count];
        var nextRoom = nextUnit.unitView;
        if (nextRoom is not null && nextRoom != units[index].unitView)
            nextRoom.ResetDoorState();
    }
}

/// <summary>The base of the screens on which the player takes part in an auction.</summary>
public abstract class GameplayView : Component
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWalletScriptable = new();

    protected RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;
}
