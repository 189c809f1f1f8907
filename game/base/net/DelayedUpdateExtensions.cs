namespace Vantor;

public static class DelayedUpdateExtensions
{
    extension(HelperCore)
    {
        /// <summary>Applies the changes from the server that were delayed, for example until an animation has shown them to the player.</summary>
        public static void ApplyDelayedUpdates() => Send(new TriggerCheckAndUpdate());
    }
}
