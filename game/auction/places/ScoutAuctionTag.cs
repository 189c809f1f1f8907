namespace Vantor.Scout;

/// <summary>Hangs a magnifying glass on the lock if Dora, the scout, has found this auction.</summary>
public static class ScoutAuctionTag
{
    /// <param name="padlock">The lock to which a magnifying glass is attached. The glass falls together with the lock.</param>
    public static void AddToPadlock(SceneObject padlock)
    {
        if (!GameData.Gameplay.enableScout)
            return;

        var glass = new SceneObject("scout's glass", padlock)
        {
            LocalPosition = new(0.26f, -0.1f, 0.16f),
            LocalScale = new(0.42f),
            LocalEulerAngles = new(0, 0, -24),
        };
        glass.Add<ModelView>(static view => view.ModelName = "scout_glass");
    }
}
