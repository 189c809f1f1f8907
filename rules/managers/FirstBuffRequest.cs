namespace Vantor.Web;

/// <summary>Hires a manager with the free offer for the first time.</summary>
public sealed class FirstBuffRequest
{
    /// <summary>The id of the manager's offer.</summary>
    public string buffId = "";
}
