namespace Vantor.RuntimeData;

/// <summary>What a feature does to another player's city before it is shown. Each feature's are found by themselves.</summary>
public interface IVisitPreparation
{
    Task Prepare(VisitCityData visit);
}
