namespace Vantor;

/// <summary>How a purchase for money ended.</summary>
/// <param name="Reason">What the player is told when he gets nothing.</param>
public sealed record PurchaseResult(PurchaseEnd End, StoreProduct? Product = null, GameResponseBase? Answer = null, string Reason = "")
{
    public bool IsBought => End == PurchaseEnd.Bought;

    /// <summary>The end of a purchase for which the server didn't give the goods.</summary>
    public static PurchaseResult Without(WebResult<GameResponseBase> answer) => new(answer.response.IsUnanswered ? PurchaseEnd.Follows : PurchaseEnd.Failed);
}

public enum PurchaseEnd
{
    Bought,
    Failed,

    /// <summary>The player has changed his mind, or another purchase is under way.</summary>
    Left,

    /// <summary>It is paid, or may be; the goods come once the server is back.</summary>
    Follows,
}
