namespace Vantor.App;

/// <summary>Leads a player on before he has seen his city. Each feature's are found by themselves.</summary>
public interface IFirstWay
{
    /// <summary>False when it doesn't lead anywhere now. Else it takes the picture of the start away when there is something to see.</summary>
    Task<bool> Lead();
}
