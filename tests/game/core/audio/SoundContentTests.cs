using Engine;
using Vantor.Audio;

namespace Tests.Game.Core.Audio;

/// <summary>Nobody hears the sounds in a test, so numbers stand for ears.</summary>
public sealed class SoundContentTests
{
    static readonly string folder = ContentFolder.Find("waves");

    static readonly ILookup<string, string> uses = File.ReadLines(Path.Combine(folder, "index.txt"))
        .Select(static line => line.Split(' ')).ToLookup(static words => words[1], static words => words[0]);

    [Fact]
    public void Every_sound_of_the_game_has_a_wave()
    {
        var served = uses.SelectMany(static one => one).ToList();
        Assert.Equal(Enum.GetValues<AudioList>().Where(static id => id != AudioList.NONE).Select(static id => id.ToString()).Order(), served.Order());
    }

    [Fact]
    public void Sounds_are_clean_soft_and_equally_loud()
    {
        var faults = new List<string>();
        foreach (var name in uses.Select(static one => one.Key))
        {
            var wave = WaveFile.Load(Path.Combine(folder, name + ".wav"));
            var isMusic = wave.Channels == 2;
            var peak = wave.Samples.Max(static sample => Math.Abs((int)sample)) / 32768.0;
            Check(peak is > 0.05 and < 0.9, $"peak {peak:0.00}");
            Check(Math.Abs(wave.Samples.Average(static sample => (double)sample)) < 30, "stands beside the middle");
            Check(Math.Abs(wave.Samples[0] - wave.Samples[^wave.Channels]) < 1500, "clicks at its start or seam");
            var seconds = (double)wave.Length / Wave.Rate;
            Check(isMusic ? seconds is > 20 and < 90 : seconds is > 0.05 and < 6, $"{seconds:0.0} s long");
            var loudness = Loudest(wave);
            Check(isMusic ? loudness is > -40 and < -20 : loudness is > -32 and < -12, $"{loudness:0} dB loud");

            void Check(bool isFine, string fault)
            {
                if (!isFine)
                    faults.Add($"{name}: {fault}");
            }
        }
        Assert.Empty(faults);
    }

    /// <summary>Decibels of the loudest fifth of a second.</summary>
    static double Loudest(Wave wave) => wave.Samples.Chunk(Wave.Rate / 5 * wave.Channels)
        .Max(static piece => 10 * Math.Log10(piece.Sum(static sample => sample / 32768.0 * (sample / 32768.0)) / piece.Length + 1e-12));
}
