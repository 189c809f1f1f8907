namespace Bench;

/// <summary>
/// An action that a simulated player takes as soon as it is possible. All classes with a static property called <c>Steps</c> are found by reflection.
/// </summary>
/// <param name="Order">Priority of the action: the lowest number is tried first.</param>
/// <param name="Try">Tries the action. Returns false if there was nothing to do.</param>
sealed record SimulatedPlayerAction(int Order, Func<SimulatedPlayer, bool> Try)
{
    /// <summary>True if the action is also tried each time the player returns from an auction with items.</summary>
    public bool HandlesNewItems { get; init; }
}
