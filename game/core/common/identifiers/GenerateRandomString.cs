using System.Security.Cryptography;

namespace Vantor.Utils;

/// <summary>Texts that nobody can guess, for proving who asked.</summary>
public static class GenerateRandomString
{
    const string Letters = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";

    public static string Generate(int length) => length > 0
        ? RandomNumberGenerator.GetString(Letters, length)
        : throw new ArgumentException("Expected nonce to have positive length", nameof(length));

    /// <summary>The digest that stands for a nonce before it is shown.</summary>
    public static string GenerateSHA256NonceFromRawNonce(string rawNonce) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(rawNonce)));
}
