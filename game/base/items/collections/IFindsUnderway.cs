namespace Vantor.RuntimeData;

/// <summary>Finds that are the player's, and on their way into the storage.</summary>
public interface IFindsUnderway
{
    List<RuntimeItemData> Finds { get; }
}
