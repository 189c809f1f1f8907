namespace Vantor;

/// <summary>Moves the camera from one storage unit to the next.</summary>
public class AuctionAutoCameraController(List<AuctionSpaceView> auctionSpaces, SceneObject? initialCamera, List<GameplayUnitModel> auctionUnitModels)
{
    const float MoveSeconds = 1.15f;

    readonly List<SceneObject> auctionCameras = auctionSpaces.ConvertAll(static space => space.thisCamera.Object);
    int lastFocusedUnit = -1;

    /// <summary>Moves the camera to a storage unit, shows its items and hides those of all others.</summary>
    public IEnumerator FocusOnUnit(int unitIndex)
    {
        initialCamera?.SetActive(false);

        // the camera leaves the room of the previous storage unit, unless the next one is in the same room
        var unit = auctionUnitModels[unitIndex];
        var previousUnit = lastFocusedUnit < 0 ? null : auctionUnitModels[lastFocusedUnit];
        var isInSameRoom = previousUnit?.spaceIndex == unit.spaceIndex;
        if (!isInSameRoom && previousUnit?.unitView is { } previousRoom)
            yield return previousRoom.MoveCameraOutside();

        // each room has a camera of its own
        SwitchToCamera(unit.spaceIndex);
        unit.itemViews.SetActive(true);
        if (unitIndex != lastFocusedUnit)
            yield return new WaitSeconds(MoveSeconds);
        lastFocusedUnit = unitIndex;

        // the other items stay visible until the camera has moved away from them
        foreach (var otherUnit in auctionUnitModels)
            if (otherUnit != unit)
                otherUnit.itemViews.SetActive(false);
        Send(new OnAuctionCameraMovedToUnit(unitIndex));
    }

    void SwitchToCamera(int spaceIndex)
    {
        // the new camera is switched on before the others are switched off, so that one camera is always active
        auctionCameras[spaceIndex].SetActive(true);
        for (var index = 0; index < auctionCameras.Count; index++)
            if (index != spaceIndex)
                auctionCameras[index].SetActive(false);
    }
}
