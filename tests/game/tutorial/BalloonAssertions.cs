namespace Tests.Game.Tutorial;

/// <summary>Checks where the speech balloons of tutorials appear.</summary>
static class BalloonAssertions
{
    /// <summary>Returns whether all balloons are at their final places. They get there when they open, a little later than the tutorial's hand.</summary>
    public static bool AreBalloonsOpen(World world) =>
        world.Scenes.FindAll<ActionBalloonObjectEffect>().TrueForAll(static balloon => balloon.balloonDialogView.openTransition.hasEntered);

    /// <summary>Checks that each balloon lies within the screen, and covers no arrow, no object to tap and no centre of another button.</summary>
    public static void AssertNothingIsCovered(World world)
    {
        var screen = new Box2(Vector2.Zero, world.Ui.ScreenSizeInPixels);
        foreach (var balloon in world.Scenes.FindAll<ActionBalloonObjectEffect>())
        {
            var text = balloon.balloonDialogView.balloonText.Content;
            var area = GetFinalArea(balloon);
            Assert.True(screen.Contains(area.Min) && screen.Contains(area.Max), $"\"{text}\" is cut off");

            var coveredNames = FindCoveredElements(world, area).Select(static element => $"{element.Object.Parent?.Name}/{element.Object.Name}").ToArray();
            Assert.True(coveredNames.Length == 0, $"\"{text}\" lies over {string.Join(", ", coveredNames)}");
        }
    }

    /// <summary>Returns the area that the balloon will cover when it has grown to its final size.</summary>
    static Box2 GetFinalArea(ActionBalloonObjectEffect balloon)
    {
        var size = balloon.Rect.Size * balloon.controller.canvas.PixelsPerUnit;
        var position = new Vector2(balloon.Object.Position.X, balloon.Object.Position.Y);
        return Box2.FromSize(position - size * balloon.Rect.Pivot, size);
    }

    /// <summary>Returns the elements that a balloon in this area covers, but must not cover.</summary>
    static IEnumerable<AnchoredRect> FindCoveredElements(World world, Box2 balloonArea)
    {
        // arrows, and the objects at which the tutorial's hand points, must be completely outside the area
        var objectsToTap = world.Scenes.FindAll<HandObjectEffect>().Select(static hand => hand.effectReferences.targetObject.Rect).OfType<AnchoredRect>();
        var arrows = world.Scenes.FindAll<ArrowObjectEffect>().Select(static effect => effect.arrow.Rect);
        var touchedElements = objectsToTap.Concat(arrows).Where(element => element.WorldBounds.Overlaps(balloonArea));

        // other buttons only need their centre outside the area
        var buttons = world.Scenes.FindAll<Button>().Where(static button => button.CanBeTapped).Select(static button => button.Rect);
        var coveredButtons = buttons.Where(button => balloonArea.Contains(button.WorldBounds.Centre));
        return [.. touchedElements, .. coveredButtons];
    }
}
