namespace Vantor.Server;

/// <summary>Adds the data of one feature to sample players, who start in the middle or near the end of the game. The implementations are found by
/// reflection.</summary>
public interface ISampleSeeder
{
    void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now);
}
