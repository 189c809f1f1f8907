namespace Vantor.Web;

/// <summary>What the game asks for by itself: no loading screen keeps the player from his taps, and a failure is nobody's.</summary>
public sealed class QuietRequests
{
    public bool AreMade { get; private set; }

    /// <summary>Everything that is asked before the work first waits is asked quietly.</summary>
    public static T Make<T>(Func<T> work) where T : Task
    {
        var now = World.Current.Slot<QuietRequests>();
        now.AreMade = true;
        try
        {
            return work();
        }
        finally
        {
            now.AreMade = false;
        }
    }
}
