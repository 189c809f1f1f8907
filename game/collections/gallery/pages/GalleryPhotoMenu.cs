namespace Vantor;

/// <summary>Nothing but the room, for a picture. A tap leads back.</summary>
public class GalleryPhotoMenu : Component
{
    // neither the tap that opened it nor the second half of a double tap is one on it
    const float SecondsUntilTouches = Buttons.SecondTapSeconds, Slip = 0.1f;

    public UIPage uiPage = null!;

    bool inputTouch;
    Vector2 startPosition;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("photo").Filling();
        var page = home.Add<UIPage>();
        var menu = home.Add<GalleryPhotoMenu>(menu => menu.uiPage = page);
        // nothing is seen of it: it is there for the back key, which finds only what a finger would
        var place = home.Child("back").Pinned(Vector2.Zero, new(2));
        place.Add<Shape>(static shape => shape.Style = Theme.Bare);
        var back = place.Add<Button>(button => button.Clicked.Add(menu.GoToPreviousPage));
        back.Object.Add<BackButtonUI>(one => one.button = back);
        back.Object.ActiveSelf = false;
        page.onEnterPage.Add(() => back.Object.SetActive(true));
        page.onExitPage.Add(() => back.Object.SetActive(false));
        return page;
    }

    protected override void OnCreated()
    {
        uiPage.onEnterPage.Add(OnEnterPage);
        uiPage.onExitPage.Add(OnExitPage);
    }

    public void OnEnterPage() => CallLater(SecondsUntilTouches, EnableInput);

    public void OnExitPage() => DisableInput();

    public void EnableInput() => inputTouch = uiPage.isPageEnabled;

    public void DisableInput() => inputTouch = false;

    protected override void OnStep()
    {
        if (!inputTouch || World.Input.Touches is not [var touch, ..])
            return;
        if (touch.State == TouchState.Began)
            startPosition = touch.Position;
        else if (touch.State is TouchState.Ended or TouchState.Cancelled && Vector2.Distance(touch.Position, startPosition) <= Slip)
            GoToPreviousPage();
    }

    public void GoToPreviousPage() => uiPage.GoToPreviousPage();
}
