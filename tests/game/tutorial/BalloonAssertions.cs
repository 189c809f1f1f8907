namespace Tests.Game.Tutorial;

/// <summary>Checks where the speech balloons of tutorials appear.</summary>
static class BalloonAssertions
{
    /// <summary>Checks that each balloon lies within the screen, and covers no arrow, no object to tap and no centre of another button.</summary>
    public static void AssertNothingIsCovered(World world)
    {
        var screen = new Box2(Vector2.Zero, world.Ui.ScreenSizeInPixels);
        foreach (var balloon in world.Scenes.FindAll<ActionBalloonObjectEffect>())
        {
            // uses the balloon's final size, because the balloon may still be growing
            var size = balloon.Rect.Size * balloon.controller.canvas.PixelsPerUnit;
            var says = balloon.balloonDialogView.balloonText.Content;
            var box = Box2.FromSize(new Vector2(balloon.Object.Position.X, balloon.Object.Position.Y) - size * balloon.Rect.Pivot, size);
            Assert.True(screen.Contains(box.Min) && screen.Contains(box.Max), $"\"{says}\" is cut off");
            var covered = world.Scenes.FindAll<HandObjectEffect>().Select(static glove => glove.effectReferences.targetObject.Rect).OfType<AnchoredRect>()
                .Concat(world.Scenes.FindAll<ArrowObjectEffect>().Select(static arrow => arrow.arrow.Rect))
                .Where(target => target.WorldBounds.Overlaps(box))
                .Concat(world.Scenes.FindAll<Button>().FindAll(button => button.CanBeTapped && box.Contains(button.Rect.WorldBounds.Centre))
                    .ConvertAll(static button => button.Rect));
            Assert.True(!covered.Any(),
                $"\"{says}\" lies over {string.Join(", ", covered.Select(static rect => $"{rect.Object.Parent?.Name}/{rect.Object.Name}"))}");
        }
    }
}
