/*
 * Opens a packed archive, checks its header and index, and then serves whole files by name or
 * number. Open fills m_fileArray and m_fileTable through ReadHeader and Take; OpenReader looks a
 * name up there, and its VirtualStreamReader fetches the content with ReadFile at the first read.
 * In edit mode Add puts data behind what is there, and Close writes the index and header anew. All
 * of this shares one file handle and its position, so each access seeks first.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Vxf.IO;

/// <summary>The files of one packed archive: a header, the data, and at the end an index of blocks, names and files.</summary>
/// <remarks>
/// An archive comes from outside, so every place and length in it is checked when it is opened. Files are found by their normalised
/// names, those mounted as "scripts/" beginning with "./". Opened for editing it takes new files and writes its index when it closes.
/// </remarks>
public sealed class VirtualFileSystem : FileSystem
{
    public enum FileMode { fileModeRead, fileModeEdit, fileModeClosed }

    [Flags]
    public enum FileFlag { fileFlagUsed = 1, fileFlagCompressed = 2 }

    /// <summary>
    /// The header takes this much room whatever it holds, so data begins at 2048 at the earliest.
    /// </summary>
    const int SizeOfDiskHeader = 2048;
    /// <summary>
    /// The share of a file's expanded content that one block stands for.
    /// </summary>
    const int BlockSize = 16384;
    const string ARCHIVE_ID_STRING = "VFS";
    const int ARCHIVE_VERSION = 1;

    /// <summary>
    /// A file's place in this list is its number. m_fileTable holds these numbers, so entries are
    /// only appended, never moved, while the archive is open.
    /// </summary>
    readonly List<FileEntry> m_fileArray = [];
    readonly Dictionary<string, int> m_fileTable = [];
    SafeStream? m_archiveFileHandle;
    FileMode m_archiveFileMode = FileMode.fileModeClosed;
    string m_archiveFileName = "";

    public bool Open(string fileName, FileMode mode)
    {
        if (string.IsNullOrEmpty(fileName)) return Error("Open", "Invalid parameter: file name is empty or null");
        if (mode is not (FileMode.fileModeRead or FileMode.fileModeEdit)) return Error("Open", "Invalid mode!");
        m_archiveFileHandle = mode == FileMode.fileModeRead ? SafeFileStream.OpenRead(fileName) : SafeFileStream.OpenEdit(fileName);
        if (m_archiveFileHandle is null) return Error("Open", $"Cannot open file ({fileName}) in mode({mode})");
        (m_archiveFileMode, m_archiveFileName) = (mode, fileName);
        // An empty file is an archive without files, as a newly created one is; it has no header
        // to read yet.
        if (m_archiveFileHandle.Length < 1 || ReadHeader()) return true;
        Release();   // a damaged archive must not be written over
        return false;
    }

    bool ReadHeader()
    {
        var bytes = new byte[SizeOfDiskHeader];
        var count = m_archiveFileHandle!.Read(bytes, 0, SizeOfDiskHeader);
        if (count != SizeOfDiskHeader)
            return Error("ReadHeader", $"The read size({count}) of header is not equal the struct size({SizeOfDiskHeader}) of header!");
        // The bits turn across the whole range, so all 2048 bytes must be unscrambled together
        // although DiskHeader fills only the first 32.
        VirtualEncryptHelper.Unscramble(VirtualEncryptHelper.Header, bytes);
        var header = MemoryMarshal.Read<DiskHeader>(bytes);
        var id = Encoding.Latin1.GetString(bytes, 0, 4).TrimEnd('\0');
        if (id != ARCHIVE_ID_STRING)
            return Error("ReadHeader", $"The read idString({id}) of header is not equal the ARCHIVE_ID_STRING({ARCHIVE_ID_STRING})!");
        if (header.version != ARCHIVE_VERSION)
            return Error("ReadHeader", $"The read version({header.version}) of header is not equal the ARCHIVE_VERSION({ARCHIVE_VERSION})!");

        // ReadTable moves this on past each table, so the order blocks, names, files must match
        // the one in WriteHeader.
        var at = header.indexOffset;
        if (ReadTable<DiskBlock>(ref at, header.numBlocks, null) is not { } blocks
            || ReadTable<byte>(ref at, header.nameTableSize, VirtualEncryptHelper.Index) is not { } names
            || ReadTable<DiskFileEntry>(ref at, header.numFiles, VirtualEncryptHelper.Index) is not { } files)
            return Error("ReadHeader", "The index does not lie within the archive!");

        foreach (var block in blocks) VXDebug.Log("Read Block:" + block.compressedSize);
        foreach (var file in files)
            if (!Take(file, blocks, names)) return Error("ReadHeader", $"The file {m_fileArray.Count} does not lie within the archive!");
        return true;
    }

    /// <summary>The records from that place on, none when they don't lie within the archive.</summary>
    T[]? ReadTable<T>(ref long at, int count, VirtualEncryptHelper.Steps? scrambled) where T : unmanaged
    {
        // Counted as long, since 100,000,000 file records of 48 bytes would overflow an int.
        var size = (long)count * Unsafe.SizeOf<T>();
        if (count < 0 || ReadRange(at, size) is not { } bytes) return null;
        if (scrambled is { } steps) VirtualEncryptHelper.Unscramble(steps, bytes);
        at += size;
        return MemoryMarshal.Cast<byte, T>(bytes).ToArray();
    }

    /// <summary>
    /// All the bytes or null; a short read counts as a failure.
    /// </summary>
    byte[]? ReadRange(long offset, long size)
    {
        if (!Lies(offset, size)) return null;
        var bytes = new byte[size];
        return m_archiveFileHandle!.Seek(offset) && m_archiveFileHandle.Read(bytes, 0, bytes.Length) == size ? bytes : null;
    }

    /// <summary>
    /// Subtracts the size instead of adding it to the offset, as that sum could overflow. In an
    /// archive of 100 bytes a range of 20 may begin at 80 at the latest.
    /// </summary>
    bool Lies(long offset, long size) => offset >= 0 && size >= 0 && offset <= m_archiveFileHandle!.Length - size;

    bool Take(DiskFileEntry file, DiskBlock[] blocks, byte[] names)
    {
        var entry = new FileEntry { Disk = file };
        // Unused records are kept too, without a name in the table, so that the numbers match the
        // places in the archive's file table.
        m_fileArray.Add(entry);
        if (!entry.Is(FileFlag.fileFlagUsed)) return true;

        if (file.nameLength < 0 || file.nameOffset < 0 || file.nameOffset > names.Length - file.nameLength || file.expandedSize < 0) return false;
        entry.Name = Encoding.UTF8.GetString(names, file.nameOffset, file.nameLength);
        if (entry.Is(FileFlag.fileFlagCompressed))
        {
            if (file.numBlocks < 0 || file.blockOffset < 0 || file.blockOffset > blocks.Length - file.numBlocks) return false;
            entry.Blocks = blocks[file.blockOffset..(file.blockOffset + file.numBlocks)];
            // The first test makes sure that ReadBlocks never runs out of blocks: 40000 bytes need
            // three, as two cover only 32768.
            if (file.expandedSize > (long)file.numBlocks * BlockSize || !Array.TrueForAll(entry.Blocks, block => Lies(block.offset, block.compressedSize)))
                return false;
        }
        else if (!Lies(file.offset, Math.Max(file.size, file.expandedSize))) return false;
        // The name goes in as it is stored, but FindFile normalises its request, so an archive
        // must hold names in normalised form.
        m_fileTable[entry.Name] = m_fileArray.Count - 1;
        return true;
    }

    /// <summary>The number of the file, or -1. Of two with one name the later is found.</summary>
    public int FindFile(string name) => name != "" && m_fileTable.TryGetValue(PathUtil.NormalizePath(name), out var index) ? index : -1;

    /// <summary>The file's whole content: scrambled data only makes sense as a whole.</summary>
    internal byte[]? ReadFile(int index)
    {
        if (index < 0 || index >= m_fileArray.Count)
        {
            Warning("ReadFromFile", $"The fileIndex({index}) is out of range[0,{m_fileArray.Count})!");
            return null;
        }
        var entry = m_fileArray[index];
        if (entry.Is(FileFlag.fileFlagCompressed)) return ReadBlocks(entry);
        var content = ReadRange(entry.Disk.offset, entry.Disk.expandedSize);
        if (content is not null) VirtualEncryptHelper.Unscramble(VirtualEncryptHelper.Header, content);
        return content;
    }

    byte[]? ReadBlocks(FileEntry entry)
    {
        var content = new byte[entry.Disk.expandedSize];
        // Block i belongs at i * 16384. For a file of 40000 bytes the third starts at 32768 and
        // gives at most 7232 bytes.
        for (var (i, at) = (0, 0); at < content.Length; i++, at += BlockSize)
        {
            var block = entry.Blocks[i];
            if (block.compressedSize > BlockSize || ReadRange(block.offset, block.compressedSize) is not { } stored)
            {
                Error("ReadFromFile", $"The block({i}) of file({entry.Name}) can't be read!");
                return null;
            }
            stored.AsSpan(0, Math.Min(stored.Length, content.Length - at)).CopyTo(content.AsSpan(at));
        }
        return content;
    }

    /// <summary>
    /// Reads no data yet; the length comes from the index.
    /// </summary>
    public override StreamReader? OpenReader(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_READ) =>
        FindFile(name) is >= 0 and var index ? new VirtualStreamReader(this, index, m_fileArray[index].Disk.expandedSize) : null;

    /// <summary>
    /// Content gets in only through Add, which needs it whole to scramble it.
    /// </summary>
    public override StreamWriter? OpenWriter(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_WRITE) => null;

    public override Result Stat(string path, out Entry? entry)
    {
        entry = null;
        if (FindFile(path) is not (>= 0 and var index)) return Result.RESULT_ERROR;
        var file = m_fileArray[index].Disk;
        // A stored time that is no valid date raises in FromBinary and becomes DateTime.MinValue.
        entry = new Entry(this, path, FlagValues.F_ISFILE, SafeStream.Safely(() => DateTime.FromBinary(file.fileTime), DateTime.MinValue), file.expandedSize);
        return Result.RESULT_OK;
    }

    /// <summary>Adds a file to an archive opened for editing; an older one of that name is no longer found.</summary>
    public bool Add(string name, byte[] content, DateTime time)
    {
        if (m_archiveFileMode != FileMode.fileModeEdit) return Warning("Add", "Not in the file edit mode!");
        // This is where WriteHeader puts the index, so new data goes over the old one. The archive
        // is complete again only after Close.
        var offset = EndOfData();
        // Scramble works in place, and the caller's array must stay as it is.
        var stored = (byte[])content.Clone();
        VirtualEncryptHelper.Scramble(VirtualEncryptHelper.Header, stored);
        if (!m_archiveFileHandle!.Seek(offset) || !m_archiveFileHandle.Write(stored, 0, stored.Length))
            return Error("Add", $"Cannot write file({name})!");
        var entry = new FileEntry
        {
            Name = PathUtil.NormalizePath(name),
            Disk = new DiskFileEntry
            {
                flags = (int)FileFlag.fileFlagUsed, offset = offset, size = stored.Length, expandedSize = stored.Length, fileTime = time.ToBinary(),
            },
        };
        // The count before the entry is appended is its number. An older entry of that name stays
        // in the list and is written out again, but comes earlier, so Take also lets the newer one
        // win on the next opening.
        m_fileTable[entry.Name] = m_fileArray.Count;
        m_fileArray.Add(entry);
        return true;
    }

    /// <summary>Where the index may begin: behind all data, wherever the last file's lies.</summary>
    long EndOfData() => m_fileArray.Aggregate((long)SizeOfDiskHeader, static (end, entry) =>
        entry.Blocks.Aggregate(Math.Max(end, entry.Disk.offset + entry.Disk.size), static (end, block) => Math.Max(end, block.offset + block.compressedSize)));

    bool WriteHeader()
    {
        var header = new DiskHeader { version = ARCHIVE_VERSION, numFiles = m_fileArray.Count, indexOffset = EndOfData() };
        // Puts the three letters over the first bytes of idString; the fourth stays zero, and
        // ReadHeader trims it.
        Encoding.Latin1.GetBytes(ARCHIVE_ID_STRING, MemoryMarshal.AsBytes(new Span<DiskHeader>(ref header)));
        var (blocks, names, files) = (new List<DiskBlock>(), new List<byte>(), new List<DiskFileEntry>());
        foreach (var entry in m_fileArray)
        {
            var name = Encoding.UTF8.GetBytes(entry.Name);
            // Places in the tables are worked out afresh, on a copy of the record. Names of 3 and
            // 4 bytes get the offsets 0 and 3.
            files.Add(entry.Disk with { blockOffset = blocks.Count, nameOffset = names.Count, nameLength = name.Length });
            blocks.AddRange(entry.Blocks);
            names.AddRange(name);
        }
        (header.numBlocks, header.blockTableSize, header.nameTableSize) = (blocks.Count, blocks.Count * Unsafe.SizeOf<DiskBlock>(), names.Count);

        var head = new byte[SizeOfDiskHeader];
        MemoryMarshal.Write(head, header);
        // The header comes last, once the index it points to is written. The stream must be cut
        // while it stands behind the index: after Seek(0) the cut would empty the archive. The
        // first failure stops the rest.
        return m_archiveFileHandle!.Seek(header.indexOffset) && Write(blocks, null) && Write(names, VirtualEncryptHelper.Index)
            && Write(files, VirtualEncryptHelper.Index) && m_archiveFileHandle.SetEndOfStream() && m_archiveFileHandle.Seek(0) && Write([.. head], VirtualEncryptHelper.Header);
    }

    bool Write<T>(List<T> records, VirtualEncryptHelper.Steps? scrambled) where T : unmanaged
    {
        // Scrambles a copy, so the list keeps its records. The steps for each table must be those
        // that ReadHeader uses.
        var bytes = MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(records)).ToArray();
        if (scrambled is { } steps) VirtualEncryptHelper.Scramble(steps, bytes);
        return m_archiveFileHandle!.Write(bytes, 0, bytes.Length);
    }

    public override void Close()
    {
        // Must run before Release, which drops the entries and the handle. The mode is closed
        // afterwards, so a second Close, as from Dispose, writes nothing.
        if (m_archiveFileMode == FileMode.fileModeEdit && !WriteHeader()) Error("Close", "Cannot write the index!");
        Release();
    }

    /// <summary>
    /// Drops everything without writing. A reader that has not loaded its content by then gets
    /// none, as its number is out of range.
    /// </summary>
    void Release()
    {
        m_archiveFileHandle?.Close();
        m_archiveFileHandle = null;
        m_fileArray.Clear();
        m_fileTable.Clear();
        (m_archiveFileMode, m_archiveFileName) = (FileMode.fileModeClosed, "");
    }

    string GetFileModeString() => m_archiveFileMode switch
    {
        FileMode.fileModeRead => $"read file({m_archiveFileName}) mode",
        FileMode.fileModeEdit => $"edit file({m_archiveFileName}) mode",
        _ => "closed file mode",
    };

    /// <summary>
    /// Always false, so that a caller can log and fail in one return statement.
    /// </summary>
    bool Error(string title, string msg)
    {
        VXDebug.LogErrorFormat("VirtualFileSystem.{0} on {1} occurred error: {2}", title, GetFileModeString(), msg);
        return false;
    }

    bool Warning(string title, string msg)
    {
        VXDebug.LogWarningFormat("VirtualFileSystem.{0} on {1} occurred warning: {2}", title, GetFileModeString(), msg);
        return false;
    }

    sealed class FileEntry
    {
        public string Name = "";
        public DiskFileEntry Disk;
        /// <summary>
        /// Filled by Take for compressed files only; blockOffset in Disk refers to the table that
        /// was read.
        /// </summary>
        public DiskBlock[] Blocks = [];

        public bool Is(FileFlag flag) => ((FileFlag)Disk.flags).HasFlag(flag);
    }

    // The records as they stand in the archive.

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    struct DiskHeader
    {
        /// <summary>
        /// Pack = 1 leaves no gaps: six ints and a long make 32 bytes. Changing a field here or in
        /// the records below changes the archive's format.
        /// </summary>
        public int idString, version, numFiles, numBlocks, blockTableSize, nameTableSize;
        public long indexOffset;
    }

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    struct DiskBlock
    {
        public long offset;
        public int compressedSize, expandedSize;
    }

    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    struct DiskFileEntry
    {
        /// <summary>
        /// Four bytes, directly followed by offset at 4; with usual alignment that would move to 8.
        /// A record has 48 bytes.
        /// </summary>
        public int flags;
        public long offset;
        public int size, expandedSize, checksum;
        public long fileTime;
        public int numBlocks, blockOffset, nameLength, nameOffset;
    }
}

/// <summary>
/// Hands out a file's content piece by piece from memory, after loading it whole at the first read.
/// Index -1 marks a closed reader.
/// </summary>
sealed class VirtualStreamReader(VirtualFileSystem files, int index, int length) : SeekableStreamReader
{
    byte[]? content;
    int mOffset;

    public override long Length => index < 0 ? -1 : length;

    public override int Read(byte[]? buf, int bufOffset, int nbytes)
    {
        if (buf is null || index < 0) return 0;
        // After a failed load content stays null, so this call gives 0 and the next one tries
        // again.
        content ??= files.ReadFile(index);
        // With 10 bytes of content and 8 already read, a request for 5 gives 2, and the next gives
        // 0.
        var count = Math.Min(nbytes, (content?.Length ?? 0) - mOffset);
        if (count < 1) return 0;
        content.AsSpan(mOffset, count).CopyTo(buf.AsSpan(bufOffset));
        mOffset += count;
        return count;
    }

    public override void Close() => (index, content) = (-1, null);
}
