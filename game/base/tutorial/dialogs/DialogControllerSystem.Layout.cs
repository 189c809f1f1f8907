namespace Vantor.DialogSystem;

partial class DialogControllerSystem
{
    const float BarHeight = 74;

    public static DialogControllerSystem Build(SceneObject layer) => layer.Add<DialogControllerSystem>(system =>
    {
        var fade = layer.Child("shade").FillParent();
        fade.AddBackground(Theme.LightVeil);
        system.fadeTransition = layer.Add<CanvasGroupTransition>(transition =>
        {
            transition.objectToTween = fade;
            transition.disableGOWhenDone = true;
            transition.movementTime = FrameTime;
        });
        var touches = layer.Child("touches").FillParent();
        touches.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        system.blockRaycastsCanvasGroup = touches.Add<CanvasGroup>();
        system.blockRaycastsCanvasGroup.CatchesTouches = false;
        system.contentCharacters = layer.Child("speakers").FillParent();
        system.letterboxTransition = layer.Add<GroupTransition>(group => group.groups = [AddBar(1), AddBar(0)]);
        system.contentDialogs = layer.Child("balloons").FillParent();
        var places = layer.Child("places").FillParent();
        system.characterPositions = new()
        {
            [CharacterPositionType.DOWN_LEFT] = AddPosition(new(0, 0), new(430), new(24, -24)),
            [CharacterPositionType.DOWN_RIGHT] = AddPosition(new(1, 0), new(430), new(-24, -24)),
        };
        system.balloonPositions = new()
        {
            [BalloonPositionType.LARGE_BOTTOM] = AddPosition(new(0.5f, 0), new(660, 132), new(90, BarHeight + 24)),
            [BalloonPositionType.MEDIUM_TOP] = AddPosition(new(0.5f, 1), BalloonDialogView.SmallSize, new(0, -104)),
            [BalloonPositionType.MEDIUM_CENTER] = AddPosition(new(0.5f), BalloonDialogView.SmallSize, default),
            [BalloonPositionType.MEDIUM_BOTTOM] = AddPosition(new(0.5f, 0), BalloonDialogView.SmallSize, new(0, 120)),
        };
        system.letterboxTransition.SetState(false);
        system.fadeTransition.SetState(false);

        Rect AddPosition(Vector2 anchor, Vector2 size, Vector2 offset) => places.Child("place").PinAt(anchor, size, offset).Rect!;

        BaseTransition AddBar(float edge)
        {
            var bar = layer.Child("bar");
            (bar.Rect!.AnchorMin, bar.Rect.AnchorMax, bar.Rect.Pivot) = (new(0, edge), new(1, edge), new(0.5f, edge));
            (bar.Rect.SizeDelta, bar.Rect.AnchoredPosition) = (new(0, BarHeight), Vector2.Zero);
            bar.AddBackground(BoxStyle.Plain with { Fill = Colour.Black });
            return bar.Add<ScaleTransition>(static grow =>
            {
                grow.movementTime = FrameTime;
                grow.scaleRefs = [new(1, 0, 1), Vector3.One];
            });
        }
    });
}
