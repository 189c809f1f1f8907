namespace Vantor;

/// <summary>The photo mode, which shows the room without any buttons. A tap leads back.</summary>
public class GalleryPhotoMenu : Component
{
    // the page takes no taps for this time, because the tap that opened it may be the first half of a double tap
    const float IgnoredTapSeconds = UiInput.DoubleTapSeconds;

    /// <summary>The longest distance that a finger may move during a tap, in pixels.</summary>
    const float MaxTapDistance = 0.1f;

    public UIPage uiPage = null!;

    /// <summary>True while a tap leaves the photo mode.</summary>
    bool inputTouch;

    /// <summary>The point of the screen at which the last touch began, in pixels.</summary>
    Vector2 startPosition;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("photo").FillParent();
        var page = root.Add<UIPage>();
        var menu = root.Add<GalleryPhotoMenu>(menu => menu.uiPage = page);

        // adds an invisible button, because the back key always presses a button of the page
        var backArea = root.AddChild("back").PinAt(Anchor.BottomLeft, size: new(2));
        backArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var back = backArea.Add<Button>(button => button.Clicked.Add(menu.GoToPreviousPage));
        backArea.Add<BackButtonUI>(backKey => backKey.button = back);

        // the button is active only while the page is open, because the back key presses the newest active button
        backArea.IsActiveSelf = false;
        page.onEnterPage.Add(() => backArea.SetActive(true));
        page.onExitPage.Add(() => backArea.SetActive(false));
        return page;
    }

    protected override void OnCreated()
    {
        uiPage.onEnterPage.Add(OnEnterPage);
        uiPage.onExitPage.Add(OnExitPage);
    }

    public void OnEnterPage() => CallLater(IgnoredTapSeconds, EnableInput);

    public void OnExitPage() => DisableInput();

    public void EnableInput() => inputTouch = uiPage.isPageEnabled;

    public void DisableInput() => inputTouch = false;

    /// <summary>Leaves the photo mode when the player has tapped anywhere.</summary>
    protected override void OnStep()
    {
        var acceptsTaps = inputTouch;
        var touches = World.Input.Touches;
        if (!acceptsTaps || touches.Count == 0)
            return;

        var touch = touches[0];
        if (touch.State == TouchState.Began)
            startPosition = touch.Position;

        var hasEnded = touch.State is TouchState.Ended or TouchState.Cancelled;
        var isTap = hasEnded && Vector2.Distance(touch.Position, startPosition) <= MaxTapDistance;
        if (isTap)
            GoToPreviousPage();
    }

    public void GoToPreviousPage() => uiPage.GoToPreviousPage();
}
