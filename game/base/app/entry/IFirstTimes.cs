namespace Vantor.App;

/// <summary>What a feature tells or marks once on each device. Whoever comes to a device with a town that stands has seen it before. Each feature's are found by themselves.</summary>
public interface IFirstTimes
{
    void MarkSeen();
}
