namespace Vantor.DialogSystem;

partial class DialogControllerSystem
{
    const float LetterboxBarHeight = 74;

    public static DialogControllerSystem Build(SceneObject layer) => layer.Add<DialogControllerSystem>(system =>
    {
        var fade = layer.AddChild("shade").FillParent();
        fade.AddBackground(Theme.LightOverlay);
        system.fadeTransition = layer.Add<CanvasGroupTransition>(transition =>
        {
            transition.objectToTween = fade;
            transition.disableGOWhenDone = true;
            transition.movementTime = LetterboxSeconds;
        });
        var touches = layer.AddChild("touches").FillParent();
        touches.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        system.blockRaycastsCanvasGroup = touches.Add<CanvasGroup>();
        system.blockRaycastsCanvasGroup.CatchesTouches = false;
        system.contentCharacters = layer.AddChild("speakers").FillParent();
        system.letterboxTransition = layer.Add<GroupTransition>(group => group.groups = [AddBar(1), AddBar(0)]);
        system.contentDialogs = layer.AddChild("balloons").FillParent();
        var places = layer.AddChild("places").FillParent();
        system.characterPositions = new()
        {
            [CharacterPositionType.DOWN_LEFT] = AddPosition(new(0, 0), new(430), new(24, -24)),
            [CharacterPositionType.DOWN_RIGHT] = AddPosition(new(1, 0), new(430), new(-24, -24)),
        };
        system.balloonPositions = new()
        {
            [BalloonPositionType.LARGE_BOTTOM] = AddPosition(new(0.5f, 0), new(660, 132), new(90, LetterboxBarHeight + 24)),
            [BalloonPositionType.MEDIUM_TOP] = AddPosition(new(0.5f, 1), BalloonDialogView.SmallBalloonSize, new(0, -104)),
            [BalloonPositionType.MEDIUM_CENTER] = AddPosition(new(0.5f), BalloonDialogView.SmallBalloonSize, default),
            [BalloonPositionType.MEDIUM_BOTTOM] = AddPosition(new(0.5f, 0), BalloonDialogView.SmallBalloonSize, new(0, 120)),
        };
        system.letterboxTransition.SetState(false);
        system.fadeTransition.SetState(false);

        AnchoredRect AddPosition(Vector2 anchor, Vector2 size, Vector2 offset) => places.AddChild("place").PinAt(anchor, size: size, offset: offset).Rect!;

        BaseTransition AddBar(float edge)
        {
            var bar = layer.AddChild("bar");
            bar.Rect!.AnchorMin = new(0, edge);
            bar.Rect.AnchorMax = new(1, edge);
            bar.Rect.Pivot = new(0.5f, edge);
            bar.Rect.SizeDelta = new(0, LetterboxBarHeight);
            bar.Rect.AnchoredPosition = Vector2.Zero;
            bar.AddBackground(BoxStyle.Plain with { FillColour = Colour.Black });
            return bar.Add<ScaleTransition>(static grow =>
            {
                grow.movementTime = LetterboxSeconds;
                grow.scaleRefs = [new(1, 0, 1), Vector3.One];
            });
        }
    });
}
