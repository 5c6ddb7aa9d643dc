/*
 * Keeps named secrets in the desktop's own protection: on Windows as encrypted files under the
 * persistent folder, on Linux in the keyring through native libsecret calls. Secrets picks one
 * store and runs its calls one after the other on a background task, since a call may block.
 * Failures come out as exceptions, which that task logs; a missing secret is null instead.
 */
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>A place of the desktop for secrets.</summary>
interface ISecretStore
{
    /// <summary>Null when there is none.</summary>
    string? Read(string name);

    void Write(string name, string secret);
}

/// <summary>Files that only this user of Windows can decipher.</summary>
sealed class WindowsSecrets : ISecretStore
{
    /// <summary>
    /// The name becomes a file name as it stands, so it must be valid as one.
    /// </summary>
    static string FileOf(string name) => Path.Combine(Folders.Persistent, "secrets", name);

    public string? Read(string name) => OperatingSystem.IsWindows() && File.Exists(FileOf(name))
        ? Encoding.UTF8.GetString(ProtectedData.Unprotect(File.ReadAllBytes(FileOf(name)), null, DataProtectionScope.CurrentUser))
        : null;

    public void Write(string name, string secret)
    {
        // Only the encrypted bytes reach SafeFile, so its temporary file holds no plain text
        // either. It also makes the folder.
        if (OperatingSystem.IsWindows()) SafeFile.Write(FileOf(name), ProtectedData.Protect(Encoding.UTF8.GetBytes(secret), null, DataProtectionScope.CurrentUser));
    }
}

/// <summary>The keyring of a Linux desktop. Where there is none, each call fails.</summary>
sealed unsafe partial class KeyringSecrets : ISecretStore
{
    const string Secret = "libsecret-1.so.0", Glib = "libglib-2.0.so.0";

    public string? Read(string name)
    {
        using var attributes = new Attributes(name);
        var found = secret_password_lookupv_sync(0, attributes.Table, 0, out var error);
        Check(error);
        // Copies the text into a managed string, which must come before the native memory is
        // freed; a null pointer gives null.
        var secret = Marshal.PtrToStringUTF8(found);
        if (found != 0) secret_password_free(found);
        return secret;
    }

    public void Write(string name, string secret)
    {
        using var attributes = new Attributes(name);
        // With no collection named, the default one is used; an item with the same attributes is
        // replaced.
        secret_password_storev_sync(0, attributes.Table, null, "Tansy", secret, 0, out var error);
        Check(error);
    }

    static void Check(Error* error)
    {
        // The native calls leave the error null on success, also when a lookup finds nothing.
        if (error is null) return;
        // The message belongs to the error, so it is copied before that is freed.
        var message = Marshal.PtrToStringUTF8(error->Message);
        g_error_free(error);
        throw new IOException($"The keyring answers: {message}");
    }

    /// <summary>What the keyring finds a secret by. Each data folder has its own.</summary>
    readonly struct Attributes : IDisposable
    {
        /// <summary>
        /// The table keeps bare pointers and frees none of them, so these texts must live as long
        /// as it does.
        /// </summary>
        readonly List<nint> texts = [];
        public readonly nint Table;

        public Attributes(string name)
        {
            var glib = NativeLibrary.Load(Glib);
            Table = g_hash_table_new(NativeLibrary.GetExport(glib, "g_str_hash"), NativeLibrary.GetExport(glib, "g_str_equal"));
            g_hash_table_insert(Table, Text("secret"), Text(name));
            g_hash_table_insert(Table, Text("folder"), Text(Folders.Persistent));
        }

        nint Text(string text)
        {
            texts.Add(Marshal.StringToCoTaskMemUTF8(text));
            return texts[^1];
        }

        public void Dispose()
        {
            // The table goes first, as its keys and values point into the texts.
            g_hash_table_unref(Table);
            foreach (var text in texts) Marshal.FreeCoTaskMem(text);
        }
    }

    /// <summary>
    /// Mirrors GLib's GError: order and types of the fields must stay as they are.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Error
    {
        public uint Domain;
        public int Code;
        public nint Message;
    }

    [LibraryImport(Secret, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int secret_password_storev_sync(nint schema, nint attributes, string? collection, string label, string password, nint cancellable, out Error* error);

    [LibraryImport(Secret)] private static partial nint secret_password_lookupv_sync(nint schema, nint attributes, nint cancellable, out Error* error);
    [LibraryImport(Secret)] private static partial void secret_password_free(nint password);
    [LibraryImport(Glib)] private static partial nint g_hash_table_new(nint hash, nint equal);
    [LibraryImport(Glib)] private static partial int g_hash_table_insert(nint table, nint key, nint value);
    [LibraryImport(Glib)] private static partial void g_hash_table_unref(nint table);
    [LibraryImport(Glib)] private static partial void g_error_free(Error* error);
}
