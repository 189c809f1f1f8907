namespace Vantor.RuntimeData;

/// <summary>Whether a player sells an item on the global market (OFFER) or asks for one (REQUISITION).</summary>
public enum TypeNegotiation
{
    OFFER = 0,
    REQUISITION = 1,
    NONE = 2,
}
