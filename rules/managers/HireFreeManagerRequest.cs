namespace Vantor.Web;

/// <summary>Accepts the free offer to hire a manager for the first time.</summary>
public sealed class HireFreeManagerRequest
{
    /// <summary>The id of the manager's offer in the settings.</summary>
    public string buffId = "";
}
