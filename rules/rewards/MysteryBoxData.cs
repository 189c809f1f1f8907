namespace Vantor.RuntimeData;

/// <summary>A mystery box that was granted, with what was in it.</summary>
public class MysteryBoxData
{
    public string mysteryboxConfigId = "";
    public RewardValueDataWithString[] rewards = [];
}
