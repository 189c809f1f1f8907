namespace Bench;

/// <summary>An action that a simulated player takes as soon as it is possible. All classes with a static property called <c>Steps</c> are found by
/// reflection.</summary>
/// <param name="Order">The action's priority. The action with the lowest number is tried first.</param>
/// <param name="TryAction">Tries the action. Returns false if there was nothing to do.</param>
sealed record SimulatedPlayerAction(int Order, Func<SimulatedPlayer, bool> TryAction)
{
    /// <summary>True if the player also tries the action each time after returning from an auction with items.</summary>
    public bool HandlesNewItems { get; init; }
}
