namespace Vantor;

/// <summary>Opens the units of a place one after another.</summary>
sealed class AuctionPlacePreview : Component
{
    public List<AuctionSpaceView> spaces = [];

    protected override void OnStarted() => StartRoutine(Show());

    IEnumerator Show()
    {
        yield return new WaitSeconds(1);
        foreach (var space in spaces)
        {
            space.thisCamera.Object.SetActive(true);
            yield return new WaitSeconds(1.5f);
            yield return space.DoDoorAnimation(true);
            yield return space.DoCameraAnimation();
            yield return new WaitSeconds(3);
            space.thisCamera.Object.SetActive(false);
        }
    }
}
