namespace Vantor.RuntimeData;

/// <summary>A mystery box that the player has received, and its contents.</summary>
public class MysteryBoxData
{
    public string mysteryboxConfigId = "";
    public RewardValueDataWithString[] rewards = [];
}
