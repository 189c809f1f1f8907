namespace Vantor.RuntimeData;

/// <summary>Whether a player sells or asks for an item on the global market.</summary>
public enum TypeNegotiation
{
    OFFER = 0,
    REQUISITION = 1,
    NONE = 2,
}
