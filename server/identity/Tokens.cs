using System.Buffers.Text;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Short-lived proofs of who calls, signed with a key that only this server has.</summary>
public sealed class Tokens(byte[] key)
{
    public static readonly TimeSpan Lifetime = TimeSpan.FromHours(1);

    public string For(string player, DateTime now)
    {
        var claim = $"{player}.{(now + Lifetime).Ticks}";
        return $"{claim}.{Sign(claim)}";
    }

    /// <summary>The player whom a token names; null when it is not ours or has run out.</summary>
    public string? Read(string token, DateTime now)
    {
        var end = token.LastIndexOf('.');
        if (end < 0 || !CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(token[..end])), Encoding.UTF8.GetBytes(token[(end + 1)..])))
            return null;
        var claim = token[..end].Split('.');
        return new DateTime(long.Parse(claim[1]), DateTimeKind.Utc) > now ? claim[0] : null;
    }

    string Sign(string claim) => Base64Url.EncodeToString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(claim)));
}
