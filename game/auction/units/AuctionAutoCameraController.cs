namespace Vantor;

/// <summary>Moves the camera from one storage unit to the next.</summary>
public class AuctionAutoCameraController(List<AuctionSpaceView> auctionSpaces, SceneObject? initialCamera, List<GameplayUnitModel> auctionUnitModels)
{
    const float MoveSeconds = 1.5f;

    readonly List<SceneObject> auctionCameras = auctionSpaces.ConvertAll(static space => space.thisCamera.Object);
    int lastFocusedUnit = -1;

    /// <summary>Moves the camera to a storage unit, shows its items and hides those of all others.</summary>
    public IEnumerator FocusOnUnit(int unitIndex)
    {
        initialCamera?.SetActive(false);
        var unit = auctionUnitModels[unitIndex];
        var lastUnit = lastFocusedUnit < 0 ? null : auctionUnitModels[lastFocusedUnit];
        if (lastUnit?.unitView is { } lastRoom && lastUnit.spaceIndex != unit.spaceIndex)
            yield return lastRoom.MoveCameraOutside();

        SwitchToCamera(unit.spaceIndex);
        unit.itemViews.SetActive(true);
        if (unitIndex != lastFocusedUnit)
            yield return new WaitSeconds(MoveSeconds);

        // the items of the last storage unit stay visible until the camera has left them
        lastFocusedUnit = unitIndex;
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
