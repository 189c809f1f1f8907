namespace Tests.Game.Tutorial;

/// <summary>Whoever is shown something sees it.</summary>
static class Balloons
{
    /// <summary>They lie on the screen, and neither on what the glove points at nor in the middle of any other button.</summary>
    public static void AssertTheyCoverNothing(World world)
    {
        var screen = new Box2(Vector2.Zero, world.Ui.ScreenSize);
        foreach (var balloon in world.Scenes.FindAll<ActionBalloonObjectEffect>())
        {
            // it may still be growing
            var (size, says) = (balloon.Rect.Size * balloon.controller.canvas.ScaleFactor, balloon.balloonDialogView.balloonText.Content);
            var box = Box2.FromSize(new Vector2(balloon.Object.Position.X, balloon.Object.Position.Y) - size * balloon.Rect.Pivot, size);
            Assert.True(screen.Contains(box.Min) && screen.Contains(box.Max), $"\"{says}\" is cut off");
            var covered = world.Scenes.FindAll<HandObjectEffect>().Select(static glove => glove.effectReferences.targetObject.Rect).OfType<Rect>().Where(target => target.World.Overlaps(box))
                .Concat(world.Scenes.FindAll<Button>().FindAll(button => button.IsWithinReach && box.Contains(button.Rect.World.Centre)).ConvertAll(static button => button.Rect));
            Assert.True(!covered.Any(), $"\"{says}\" lies over {string.Join(", ", covered.Select(static rect => $"{rect.Object.Parent?.Name}/{rect.Object.Name}"))}");
        }
    }
}
