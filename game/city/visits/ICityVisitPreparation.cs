namespace Vantor.RuntimeData;

/// <summary>Prepares another player's city before it is shown. All implementations are found and called automatically.</summary>
public interface ICityVisitPreparation
{
    Task PrepareVisitedCity(VisitCityData visit);
}
