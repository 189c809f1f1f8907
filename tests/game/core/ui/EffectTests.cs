namespace Tests.Game.Core.Ui;

/// <summary>Tests components that adapt parts of the interface to the screen, or change their look.</summary>
public sealed class EffectTests : UiTest
{
    [Fact]
    public void Panel_respects_the_safe_area_and_its_background_can_ignore_it()
    {
        // 60 pixels at the left, 80 at the right and 40 at the bottom of the screen aren't safe
        const float SafeLeft = 60, SafeRight = 1200, ScreenHeight = 720;
        World.Ui.SafeArea = new Box2(new(SafeLeft, 40), new(SafeRight, ScreenHeight));
        var panel = AddBox(Screen, "panel", new(100));
        panel.Add<SafeArea>();

        // the background fills the panel, and extends to all edges of the screen except the right one
        var background = AddBox(panel, "ground", new(100));
        background.Rect!.FillParent();
        background.Add<IgnoreSafeAreaComponent>(static component => component.axesIgnored = new(Right: false));
        StepWorld();

        // the panel must keep away from the unsafe areas at the sides, but not from the one at the bottom
        Assert.Equal(new Box2(new(SafeLeft, 0), new(SafeRight, ScreenHeight)), panel.Rect!.WorldBounds);
        Assert.Equal(new Box2(Vector2.Zero, new(SafeRight, ScreenHeight)), background.Rect.WorldBounds);

        // the game measures the safe area only once, so a later panel must still keep away from the same area
        World.Ui.SafeArea = null;
        var laterPanel = AddBox(Screen, "second", new(100)).Add<SafeArea>();
        Assert.Equal(SafeLeft, laterPanel.Rect.WorldBounds.Min.X);
    }

    /// <param name="expectedCanvasFactor">By which factor the canvas must become higher.</param>
    /// <param name="expectedExtraWidth">By how many units the element must become wider.</param>
    [Theory]
    [InlineData(1680, 720, 1, 0)] // width / height = 2.33
    [InlineData(1280, 720, 1.2f, 10)] // 1.78
    [InlineData(1200, 750, 1.2f, 10)] // 1.6
    [InlineData(1200, 900, 1.1f, 99)] // 1.33
    public void Canvas_and_element_sizes_adapt_to_narrow_screens(int width, int height, float expectedCanvasFactor, float expectedExtraWidth)
    {
        World.Ui.ScreenSizeInPixels = new(width, height);

        // this canvas has one factor for screens up to a ratio of 1.5, and another one for those up to 2
        var canvas = Canvas.Create("other");
        canvas.Object.Add<AutoResolutionResizer>(resizer =>
        {
            resizer.canvasScaler = canvas;
            resizer.aspectRatios = [new() { minAspectRatio = 1.5f, multiplyHeight = 1.1f }, new() { minAspectRatio = 2, multiplyHeight = 1.2f }];
        });
        Assert.Equal(720 * expectedCanvasFactor, canvas.SizeInUnits.Y, 0.01f);

        // this element becomes wider on screens up to a ratio of 1.8, and much wider on those up to 1.5
        var element = AddBox(Screen, "element", new(100));
        element.Add<ElementResolutionFitter>(fitter =>
        {
            fitter.element = element.Rect!;
            fitter.width = 10;
            fitter.minWidth = 99;
        });
        Assert.Equal(100 + expectedExtraWidth, element.Rect!.Width);
    }

    [Fact]
    public void A_greyed_group_gets_its_colours_back()
    {
        var card = AddBox(Screen, "card", new(100));
        var picture = AddBox(card, "picture", new(50)).Get<BoxGraphic>()!;
        var originalColour = new Colour(1, 0.5f, 0, 0.8f);
        var greyedColour = new Colour(0.5f, 0.25f, 0, 0.8f); // half as bright, with the same opacity
        picture.Tint = originalColour;

        // greys out the card with its picture; a second time must not make it darker
        var group = card.Add<MaskableGraphicGroup>();
        group.SetActiveGraphic(false);
        group.SetActiveGraphic(false);
        Assert.Equal(greyedColour, picture.Tint);

        // the picture must get its own colour back
        group.SetActiveGraphic(true);
        Assert.Equal(originalColour, picture.Tint);
    }

    [Fact]
    public void Pressed_picture_button_darkens_all_its_parts_and_restores_their_colours()
    {
        var heartColour = new Colour(1, 0.4f, 0.6f);
        Screen.AddPictureButton(new(100), card => AddBox(card, "heart", new(40)).Get<BoxGraphic>()!.Tint = heartColour, name: "card");
        var heart = World.Scenes.FindObject("heart")!.Get<BoxGraphic>()!;
        StepWorld();

        // while the card is pressed, the heart on it must become darker, too
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentreOf("card")));
        StepWorld(10);
        Assert.Equal(heartColour * Theme.GetPictureButtonTint(ControlState.Pressed), heart.Tint);

        // the card is released, and the pointer leaves it
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, GetCentreOf("card")));
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, Vector2.Zero));
        StepWorld(10);
        Assert.Equal(heartColour, heart.Tint);
    }

    /// <summary>The vignette is completely visible at every intensity above 0. Only its width grows with the intensity, from 50 to 150.</summary>
    [Theory]
    [InlineData(0, 0, 50)]
    [InlineData(0.5f, 1, 100)]
    [InlineData(2, 1, 150)] // 1 is the highest intensity
    public void Vignette_width_and_opacity_follow_its_intensity(float intensity, float expectedAlpha, float expectedWidth)
    {
        // the vignette is 100 units wide, multiplied by a factor between 0.5 and 1.5, and needs 0.2 seconds for a change
        var edge = AddBox(Screen, "edge", new(100));
        var vignette = edge.Add<Vignette>(component =>
        {
            component.canvasGroup = edge.Add<CanvasGroup>();
            component.sizeControl = edge.Rect!;
            component.secondsToUpdate = 0.2f;
            component.minIntensityMutiplier = 0.5f;
            component.maxIntensityMutiplier = 1.5f;
        });

        // the change to the highest intensity isn't complete when the tested one replaces it
        vignette.SetIntensity(1);
        StepWorld(5);
        vignette.SetIntensity(intensity);
        StepWorld(15);
        Assert.Equal(expectedAlpha, vignette.canvasGroup.Alpha);
        Assert.Equal(expectedWidth, MathF.Round(edge.Rect!.Width, 2));
    }

    [Fact]
    public void Objects_are_destroyed_or_hidden_when_their_animation_ends()
    {
        // one object is destroyed after its animation, the other one is hidden
        var destroyedObject = AddBox(Screen, "gone", new(10));
        var hiddenObject = AddBox(Screen, "hidden", new(10));
        destroyedObject.Add<EndAnimationDestroy>(component => component.animation = AddShortAnimation(destroyedObject));
        hiddenObject.Add<EndAnimationHide>(component => component.animation = AddShortAnimation(hiddenObject));

        // after 8 of 12 steps, both animations are still playing
        StepWorld(8);
        Assert.False(destroyedObject.IsDestroyed);
        Assert.True(hiddenObject.IsActiveSelf);

        // after 16 steps, they have ended
        StepWorld(8);
        Assert.True(destroyedObject.IsDestroyed);
        Assert.False(hiddenObject.IsActiveSelf);

        // when the hidden object is shown again, its animation must play from the beginning
        hiddenObject.SetActive(true);
        StepWorld(8);
        Assert.True(hiddenObject.IsActiveSelf);

        // 0.2 seconds are 12 steps
        static Animator AddShortAnimation(SceneObject target) => target.Add<Animator>().AddState(new("play", 0.2f));
    }

    [Fact]
    public void Floating_question_answers_no_automatically_after_a_few_seconds()
    {
        // the question belongs to an object in the lower left corner of the screen
        var responses = new List<string>();
        var corner = AddBox(Screen, "corner", new(10));
        corner.Rect!.PlaceAtAnchor(Vector2.Zero, new(10));
        var floating = Screen.Add<FloatingChangePosition>(mover =>
        {
            mover.popupChoice = Screen.AddChoicePopup();
            mover.canListenToEvents = true;
            mover.autoDisappearAfterSeconds = true;
        });
        var box = floating.popupChoice;
        EventManager.Instance.DispatchEvent(new TriggerFloatingView("Sell it?", "For 40", "Yes", "No",
            yesAction: () => responses.Add("yes"), noAction: () => responses.Add("no"), corner));
        StepWorld(30);

        // the popup must stay inside the screen; 0.01 allows for rounding errors
        var bounds = box.Rect.WorldBounds;
        Assert.True(bounds.Min.X >= -0.01f && bounds.Min.Y >= -0.01f, $"{bounds}");
        Assert.True(GameData.Get<RuntimePagesDelayStateScriptable>().Data.pagesDelayState);

        // the popup presses its "no" button after 3 seconds, even if the player has pressed "yes" before
        Tap("yes");
        StepWorld(160);
        Assert.Equal(["yes", "no"], responses);
        Assert.True(floating.isOpen);

        // asks another question while one is open; neither answer to the first one may follow
        EventManager.Instance.DispatchEvent(
            new TriggerFloatingView("Sell that?", "For 50", "Yes", "No", yesAction: () => responses.Add("that"), noAction: null, corner));
        Tap("yes");
        Assert.Equal(["yes", "no", "that"], responses);

        // a tip has no buttons
        EventManager.Instance.DispatchEvent(new TriggerFloatingView("A tip", corner));
        Assert.False(box.btYes.Object.IsActiveSelf);
        Assert.False(box.btNo.Object.IsActiveSelf);

        // it disappears by itself
        StepWorld(200);
        Assert.False(floating.isOpen);
        Assert.False(box.Object.IsActiveSelf);
    }

    [Fact]
    public void Nonce_has_the_requested_length_and_the_correct_SHA256_hash()
    {
        // a nonce is a random text; it may contain digits, three signs, and all letters except the capital W
        Assert.Matches("^[0-9A-VX-Za-z._-]{32}$", GenerateRandomString.Generate(32));
        Assert.Throws<ArgumentException>(static () => GenerateRandomString.Generate(0));

        // the hash that the SHA-256 algorithm defines for this text
        const string hashOfAbc = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad";
        Assert.Equal(hashOfAbc, GenerateRandomString.GenerateSHA256NonceFromRawNonce("abc"));
    }

    [Theory]
    [InlineData(100)]
    [InlineData(160)]
    public void Scrolling_tiled_image_covers_its_area_at_every_width(float width)
    {
        // the area shows two tiles beside each other
        var area = AddBox(Screen, "ground", new(100));
        var twoTiles = new Box2(Vector2.Zero, new(2, 1));
        var pattern = area.AddChild("pattern").FillParent()
            .Add<Image>(image => image.Style = PictureStyle.Stretch with { VisiblePart = twoTiles });
        var scroller = new TiledImageScroller(pattern);
        area.Rect!.SizeDelta = new(width, 100);

        // the pattern looks the same after each whole tile, so it must only move to the left by the remaining quarter of a tile
        scroller.ScrollTo(new(3.25f, 0));
        var tileSize = new Vector2(width / 2, 100);
        var expectedMovement = new Vector2(-tileSize.X / 4, 0);

        // it is one tile larger than the area in both directions, so that it covers the area in every position
        var visibleArea = area.Rect.WorldBounds;
        var expectedArea = new Box2(visibleArea.Min + expectedMovement, visibleArea.Max + tileSize + expectedMovement);
        Assert.Equal(expectedArea, pattern.Rect.WorldBounds);
    }
}
