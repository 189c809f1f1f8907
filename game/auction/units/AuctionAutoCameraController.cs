namespace Vantor;

/// <summary>Moves the camera from one storage unit to the next.</summary>
public class AuctionAutoCameraController(List<AuctionSpaceView> auctionSpaces, SceneObject? initialCamera, List<GameplayUnitModel> auctionUnitModels)
{
    const float MoveSeconds = 1.5f;

    readonly List<SceneObject> auctionCameras = auctionSpaces.ConvertAll(static space => space.thisCamera.Object);
    int lastFocusedUnit = -1;

    public IEnumerator FocusOnUnit(int unitIndex)
    {
        initialCamera?.SetActive(false);
        var unit = auctionUnitModels[unitIndex];
        var lastView = lastFocusedUnit >= 0 && auctionUnitModels[lastFocusedUnit].spaceIndex != unit.spaceIndex
            ? auctionUnitModels[lastFocusedUnit].unitView : null;
        if (lastView is not null)
            yield return lastView.MoveCameraOutside();

        // switches on the camera of the new storage unit before switching off the others, so that one camera is always active
        for (var index = 0; index < auctionCameras.Count; index++)
            if (index == unit.spaceIndex)
                auctionCameras[index].SetActive(true);
        for (var index = 0; index < auctionCameras.Count; index++)
            if (index != unit.spaceIndex)
                auctionCameras[index].SetActive(false);
        unit.itemViews.SetActive(true);
        if (unitIndex != lastFocusedUnit)
            yield return new WaitSeconds(MoveSeconds);
        lastFocusedUnit = unitIndex;
        foreach (var other in auctionUnitModels)
            if (other != unit)
                other.itemViews.SetActive(false);
        Send(new OnAuctionCameraMovedToUnit(unitIndex));
    }
}
