namespace Vantor;

/// <summary>The photo mode, which shows the room without any buttons, in the white frame of a printed photo. A tap leads back.</summary>
public class GalleryPhotoMenu : Component
{
    // the page takes no taps for this time, because the tap that opened it may be the first half of a double tap
    const float IgnoredTapSeconds = UiInput.DoubleTapSeconds;

    /// <summary>The longest distance that a finger may move during a tap, in pixels.</summary>
    const float MaxTapDistance = 0.1f;

    const float FlashSeconds = 0.45f, FlashAlpha = 0.85f;

    /// <summary>The width of the photo's white border, and the height of its lower part, which shows the name of the room.</summary>
    const float BorderWidth = 24, CaptionHeight = 70;

    public UIPage uiPage = null!;

    /// <summary>The name of the room, below the photo.</summary>
    Text caption = null!;

    /// <summary>The white light of the camera's flash, which covers the screen for a moment.</summary>
    CanvasGroup flash = null!;
    bool inputTouch;

    /// <summary>The point of the screen at which the last touch began, in pixels.</summary>
    Vector2 startPosition;

    /// <summary>True while a tap leaves the photo mode.</summary>
    bool AcceptsTaps => inputTouch;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("photo").FillParent();
        var page = root.Add<UIPage>();
        var menu = root.Add<GalleryPhotoMenu>(menu => menu.uiPage = page);
        var frame = menu.AddPhotoFrame(root);
        page.transitions = [frame.AddFadeInAndOut()];
        menu.flash = AddFlash(root);
        var backButton = AddInvisibleBackButton(root, menu);

        // the back key presses the newest active button, so the button is only active while the page is open
        backButton.IsActiveSelf = false;
        page.onEnterPage.Add(() => backButton.SetActive(true));
        page.onExitPage.Add(() => backButton.SetActive(false));
        return page;
    }

    /// <summary>Adds a white border. Its lower part is higher, and shows the name of the room.</summary>
    SceneObject AddPhotoFrame(SceneObject root)
    {
        var frame = root.AddChild("frame").FillParent();
        frame.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var border = new BoxStyle { FillColour = Colour.White.WithAlpha(0), BorderColour = Colour.White, BorderWidth = BorderWidth };
        frame.AddChild("border").FillParent().Add<BoxGraphic>(shape => shape.Style = border);

        var lowerPart = frame.AddChild("caption").FillParent();
        lowerPart.Rect!.AnchorMax = new(1, 0);
        lowerPart.Rect.SizeDelta = new(0, CaptionHeight);
        lowerPart.Rect.Pivot = new(0.5f, 0);
        lowerPart.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.White });
        caption = lowerPart.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre });
        caption.FillParent();
        return frame;
    }

    static CanvasGroup AddFlash(SceneObject root)
    {
        var light = root.AddChild("flash").FillParent();
        light.IsActiveSelf = false;
        light.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.White });
        return light.Add<CanvasGroup>(static group => group.CatchesTouches = false);
    }

    /// <summary>Adds an invisible button for the back key, which can only press buttons.</summary>
    static SceneObject AddInvisibleBackButton(SceneObject root, GalleryPhotoMenu menu)
    {
        var area = root.AddChild("back").PinAt(Anchor.BottomLeft, size: new(2));
        area.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = area.Add<Button>(button => button.Clicked.Add(menu.GoToPreviousPage));
        area.Add<BackButtonUI>(backKey => backKey.button = button);
        return area;
    }

    protected override void OnCreated()
    {
        uiPage.onEnterPage.Add(OnEnterPage);
        uiPage.onExitPage.Add(OnExitPage);
    }

    public void OnEnterPage()
    {
        caption.Content = HelperCore.GetLocalizedGalleryRoomName(GameData.Galleries.selectedGallery?.currentRoomNumber ?? 1);
        ShowFlash();
        CallLater(IgnoredTapSeconds, EnableInput);
    }

    void ShowFlash()
    {
        HelperCore.TriggerAudio("monument_photo");
        World.Tweens.Kill(flash);
        flash.Object.SetActive(true);
        flash.TweenValue(static () => FlashAlpha, 0, alpha => flash.Alpha = alpha, FlashSeconds).OnEnd = () => flash.Object.SetActive(false);
    }

    public void OnExitPage() => DisableInput();

    public void EnableInput() => inputTouch = uiPage.isPageEnabled;

    public void DisableInput() => inputTouch = false;

    /// <summary>Leaves the photo mode when the player has tapped anywhere.</summary>
    protected override void OnStep()
    {
        var touches = World.Input.Touches;
        if (!AcceptsTaps || touches.Count == 0)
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
