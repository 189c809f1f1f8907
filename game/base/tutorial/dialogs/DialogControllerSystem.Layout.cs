namespace Vantor.DialogSystem;

partial class DialogControllerSystem
{
    const float LetterboxBarHeight = 74;

    /// <summary>Creates the system. Of its parts, each one covers those that are created before it.</summary>
    public static DialogControllerSystem Build(SceneObject layer) => layer.Add<DialogControllerSystem>(system =>
    {
        system.AddFade();
        system.AddInputBlocker();
        system.contentCharacters = layer.AddChild("speakers").FillParent();
        system.letterboxTransition = layer.Add<GroupTransition>(group => group.groups = [system.AddLetterboxBar(edge: 1), system.AddLetterboxBar(edge: 0)]);
        system.contentDialogs = layer.AddChild("balloons").FillParent();
        system.AddPositions();

        system.letterboxTransition.SetState(false);
        system.fadeTransition.SetState(false);
    });

    /// <summary>Adds the dark overlay that fades in over the page during a conversation.</summary>
    void AddFade()
    {
        var overlay = Object.AddChild("overlay").FillParent();
        overlay.AddBackground(Theme.LightOverlay);
        fadeTransition = Object.Add<CanvasGroupTransition>(transition =>
        {
            transition.objectToTween = overlay;
            transition.movementTime = LetterboxSeconds;

            // switches the overlay off while it is invisible
            transition.disableGOWhenDone = true;
        });
    }

    void AddInputBlocker()
    {
        var blocker = Object.AddChild("touches").FillParent();
        blocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        blockRaycastsCanvasGroup = blocker.Add<CanvasGroup>();
        blockRaycastsCanvasGroup.CatchesTouches = false;
    }

    /// <summary>Adds a black bar that grows from an edge of the screen.</summary>
    /// <param name="edge">0 for the lower edge, 1 for the upper one.</param>
    BaseTransition AddLetterboxBar(float edge)
    {
        var bar = Object.AddChild("bar");
        bar.Rect!.AnchorMin = new(0, edge);
        bar.Rect.AnchorMax = new(1, edge);
        bar.Rect.Pivot = new(0.5f, edge);
        bar.Rect.SizeDelta = new(0, LetterboxBarHeight);
        bar.Rect.AnchoredPosition = Vector2.Zero;
        bar.AddBackground(BoxStyle.Plain with { FillColour = Colour.Black });
        return bar.Add<ScaleTransition>(static transition =>
        {
            transition.movementTime = LetterboxSeconds;

            // from no height to the full height
            transition.scaleRefs = [new(1, 0, 1), Vector3.One];
        });
    }

    /// <summary>Adds invisible rectangles that mark where portraits and balloons can appear.</summary>
    void AddPositions()
    {
        var positions = Object.AddChild("places").FillParent();

        // positive offsets go to the right and upwards
        var portraitSize = new Vector2(CharacterDialogView.PortraitSize);
        characterPositions = new()
        {
            [CharacterPositionType.DOWN_LEFT] = AddPosition(Anchor.BottomLeft, portraitSize, offset: new(24, -24)),
            [CharacterPositionType.DOWN_RIGHT] = AddPosition(Anchor.BottomRight, portraitSize, offset: new(-24, -24)),
        };

        var smallSize = BalloonDialogView.SmallBalloonSize;
        var largeSize = BalloonDialogView.LargeBalloonSize;
        balloonPositions = new()
        {
            [BalloonPositionType.LARGE_BOTTOM] = AddPosition(Anchor.Bottom, largeSize, offset: new(90, LetterboxBarHeight + 24)),
            [BalloonPositionType.MEDIUM_TOP] = AddPosition(Anchor.Top, smallSize, offset: new(0, -104)),
            [BalloonPositionType.MEDIUM_CENTER] = AddPosition(Anchor.Centre, smallSize, offset: default),
            [BalloonPositionType.MEDIUM_BOTTOM] = AddPosition(Anchor.Bottom, smallSize, offset: new(0, 120)),
        };

        AnchoredRect AddPosition(Vector2 anchor, Vector2 size, Vector2 offset) => positions.AddChild("place").PinAt(anchor, size: size, offset: offset).Rect!;
    }
}
