using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reads and writes waves as files of 16 bits a sample.</summary>
public static class WaveFile
{
    const int HeaderSize = 44;
    const int BytesPerSample = sizeof(short);

    /// <summary>Fails with a clear message when the file is missing, damaged or of another kind.</summary>
    public static Wave Load(string path)
    {
        var bytes = File.ReadAllBytes(path);
        if (bytes.Length < HeaderSize || Encoding.ASCII.GetString(bytes, 0, 4) != "RIFF" || Encoding.ASCII.GetString(bytes, 36, 4) != "data")
            throw new InvalidDataException($"{Path.GetFileName(path)} is no sound file");
        var (channels, rate, bits) = (BitConverter.ToInt16(bytes, 22), BitConverter.ToInt32(bytes, 24), BitConverter.ToInt16(bytes, 34));
        if (channels is not (1 or 2) || rate != Wave.Rate || bits != 8 * BytesPerSample)
            throw new InvalidDataException($"{Path.GetFileName(path)} has {channels} channels of {bits} bits at {rate} Hz, not 1 or 2 of 16 at {Wave.Rate}");
        var whole = (bytes.Length - HeaderSize) / (channels * BytesPerSample) * channels;
        return new Wave(MemoryMarshal.Cast<byte, short>(bytes.AsSpan(HeaderSize))[..whole].ToArray(), channels);
    }

    public static void Save(this Wave wave, string path)
    {
        using var writer = new BinaryWriter(File.Create(path));
        var size = wave.Samples.Length * BytesPerSample;
        var frame = wave.Channels * BytesPerSample;
        writer.Write("RIFF"u8);
        writer.Write(HeaderSize - 8 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)wave.Channels);
        writer.Write(Wave.Rate);
        writer.Write(Wave.Rate * frame);
        writer.Write((short)frame);
        writer.Write((short)(8 * BytesPerSample));
        writer.Write("data"u8);
        writer.Write(size);
        writer.Write(MemoryMarshal.AsBytes(wave.Samples.AsSpan()));
    }
}
