namespace Vantor;

public static class DelayedUpdateExtensions
{
    extension(HelperCore)
    {
        /// <summary>Applies the changes from the server that were delayed, for example until an animation has shown them to the player.</summary>
        public static void ApplyDelayedUpdates() => Send(new TriggerCheckAndUpdate());

        /// <summary>Whether there are changes that <c>ApplyDelayedUpdates</c> would apply.</summary>
        public static bool HasDelayedUpdates => World.Current.Scenes.Find<GameUpdateController>()?.HasStoredUpdates == true;
    }
}
