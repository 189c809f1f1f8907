namespace Vantor.Web;

/// <summary>Takes a manager's free first hour.</summary>
public sealed class FirstBuffRequest
{
    /// <summary>The id of his offer.</summary>
    public string buffId = "";
}
